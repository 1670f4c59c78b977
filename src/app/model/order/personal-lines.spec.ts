import { withoutMember } from './personal-lines';

const line = (item: object = {}, more: object = {}) => ({ groups: [{ items: [item] }], ...more });
const cake = (...message: string[]) => line({ mgroups: [{ items: [{ custom: { message } }] }] });

it.each([
  ['a dish without a word', line({ mgroups: null }, { note: ' ' }), true],
  ['a choice that could have words', cake(), true],
  ['a remark', line({}, { note: 'Severe nut allergy!' }), false],
  ['the words on a cake', cake('Happy Birthday, Ana'), false],
  ['a gift', line({ custom: { recipient: { email: 'ann@mail.example' } } }), false],
])('the next person finds %s: %j, %s', (_what, dish, stays) => {
  const left = withoutMember({
    orderitems: [dish],
    subs: [{ orderitems: [dish] }],
    wishes: { note: 'For Ana' },
  });
  const lines = stays ? [dish] : [];
  expect(left).toMatchObject({ orderitems: lines, subs: [{ orderitems: lines }], wishes: undefined });
});
