import type { Member } from '../../model/member/member';
import { findGroupTag, getMoneyToPointRatio, processMemberDetailsToDisplay } from './member-facts';

it.each([
  [['member-tier-policy'], 2, 2],
  [['member-tier-policy'], null, 0],
  [[], 2, 0],
])('with the features %j and a tier ratio of %s, a point costs %d', (features, ofTier, ratio) => {
  const membership = { pointRatio: 0, memberTierPolicy: { pointRatio: ofTier } };
  expect(getMoneyToPointRatio(membership, { features, pointRatio: 5 })).toBe(ratio);
});

it('lists the registration details that have a value, wherever it is kept', () => {
  const member = {
    firstName: 'Mei',
    countryCode: '+65',
    phone: '81234567',
    extra: { since: '1986-09-04', born: '30/9/1986' },
  };
  const fields = [
    { name: 'firstName' },
    { name: 'phone', input: 'phone' },
    { name: 'office', input: 'phone' },
    { name: 'since', input: 'date' },
    { name: 'born', input: 'date' },
    { name: 'club' },
  ];
  const details = processMemberDetailsToDisplay(fields, member as unknown as Member, { club: 'Chess' });
  expect(details.map(({ data }) => data)).toEqual(['+65 81234567', '9/4/1986', '30/9/1986', 'Chess']);
});

it('passes over tags that have expired or are no member group', () => {
  const tag = (name: string, expire?: number, tagGroupIds = [1], type = 'membership') => ({
    expire,
    parent: { name, type, tagGroupIds },
  });
  const memberTags = [tag('old', 1), tag('loose', undefined, []), tag('food', undefined, [1], 'item')];
  expect(findGroupTag({ memberTags })).toBeUndefined();
  expect(findGroupTag({ memberTags: [...memberTags, tag('first'), tag('second')] })?.name).toBe('first');
});
