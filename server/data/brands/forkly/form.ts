import { regions } from '../../regions';
import { texts } from '../../texts';

const countryCodes = [
  { code: '+65', region: 'SG', name: 'Singapore' },
  { code: '+60', region: 'MY', name: 'Malaysia' },
  { code: '+62', region: 'ID', name: 'Indonesia' },
  { code: '+852', region: 'HK', name: 'Hong Kong' },
  { code: '+81', region: 'JP', name: 'Japan' },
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
      ...texts('title', ['Note to the rider', '給送貨員的備註', '配達員へのメモ']),
    },
  ],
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
