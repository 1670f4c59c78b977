/*
 * Describes the fields of the forms for registration, contact, addresses, hotel rooms and gifts,
 * with the country codes and search options they go with. A builder makes the registration and
 * contact fields; the others are written out and carry no `editable`. Plans change this record by
 * merging: the plain chain turns off postal and region search but keeps `textSearch`.
 */
import { regions } from '../../regions';
import { texts, type Texts } from '../../texts';

/**
 * The form's own country, SG with '+65', has to be among these. The same array serves as both
 * `countryCodes` and `brandCountryCodes`.
 */
const countryCodes = [
  { code: '+65', region: 'SG', name: 'Singapore' },
  { code: '+60', region: 'MY', name: 'Malaysia' },
  { code: '+62', region: 'ID', name: 'Indonesia' },
  { code: '+852', region: 'HK', name: 'Hong Kong' },
  { code: '+81', region: 'JP', name: 'Japan' },
  { code: '+44', region: 'GB', name: 'United Kingdom' },
];

function regField(name: string, input: string, title: Texts, more: object = {}) {
  // A field is required and editable unless the extras, spread last, say otherwise. The birthdate
  // turns both off, while gender turns off `required` alone and so can still be edited.
  return { name, input, required: true, editable: true, ...texts('title', title), ...more };
}

const regFields = [
  regField('firstName', 'text', ['First name', '名字', '名']),
  regField('lastName', 'text', ['Last name', '姓氏', '姓']),
  regField('email', 'email', ['Email', '電郵', 'メールアドレス'], { example: 'name@example.com' }),
  regField('phone', 'phone', ['Mobile number', '手機號碼', '携帯電話番号']),
  regField('birthdate', 'date', ['Month of birth', '出生月份', '生まれた年月'], {
    required: false,
    editable: false,
  }),
  regField('gender', 'text', ['Gender', '性別', '性別'], {
    required: false,
    options: [
      { value: 'F', ...texts('display', ['Female', '女', '女性']) },
      { value: 'M', ...texts('display', ['Male', '男', '男性']) },
      { value: 'O', ...texts('display', ['Other', '其他', 'その他']) },
    ],
  }),
];

/**
 * Name and email are called `custName` and `custEmail` here, unlike in the registration fields, so
 * the two lists can't be swapped. Topic and day of visit may be left empty.
 */
const contactUsFields = [
  regField('custName', 'text', ['Name', '姓名', 'お名前']),
  regField('phone', 'phone', ['Mobile number', '手機號碼', '携帯電話番号']),
  regField('custEmail', 'email', ['Email', '電郵', 'メールアドレス']),
  regField('type', 'text', ['Topic', '主題', 'お問い合わせの種類'], {
    required: false,
    options: [{ value: 'food' }],
  }),
  regField('visitDate', 'date', ['Day of your visit', '到訪日期', 'ご来店日'], { required: false }),
  regField('message', 'textarea', ['Message', '內容', 'メッセージ']),
];

/** The fields of the forms that guests fill in. */
export const form = {
  country: 'SG',
  countryCode: '+65',
  countryCodes,
  brandCountryCodes: countryCodes,
  search: { textSearch: true, usePostal: true, useRegion: true },
  regions,
  addressFields: [
    { name: 'street', input: 'text', required: true, ...texts('title', ['Street', '街道', '番地・通り']) },
    {
      name: 'floor',
      input: 'text',
      required: true,
      example: '12-04',
      ...texts('title', ['Floor and unit', '樓層及單位', '階・部屋番号']),
    },
    {
      name: 'note',
      input: 'text',
      ...texts('title', ['Note to the rider', '給外送員的備註', '配達員へのメモ']),
    },
  ],
  regFields,
  contactUsFields,
  checkRoomFields: [
    { name: 'room', input: 'text', required: true, ...texts('title', ['Room number', '房號', '部屋番号']) },
    { name: 'lastName', input: 'text', required: true, ...texts('title', ['Last name', '姓氏', '姓']) },
  ],
  egiftFields: [
    { name: 'email', input: 'email', required: true },
    { name: 'phone', input: 'phone', required: false },
    { name: 'message', input: 'textarea', required: true },
  ],
};
