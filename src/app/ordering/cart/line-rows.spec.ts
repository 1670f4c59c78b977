import type { OrderItem } from '../../model/items/order-item';
import { type Figure, type LineForm, lineRows } from './line-rows';

describe('the rows of a line', () => {
  const modifiers = [
    { name: 'Egg', quantity: 2, price: 1.5 },
    { name: 'Onion', quantity: 1, baseQty: 1, price: 0 },
  ];
  const set = {
    quantity: 2,
    total: 15,
    points: 40,
    modifiable: true,
    groups: [
      {
        items: [
          {
            name: 'Bento',
            title: 'Big',
            quantity: 1,
            price: 12,
            points: 30,
            mgroups: [{ items: modifiers }],
          },
        ],
      },
      { items: [{ name: 'Tea', quantity: 3, price: 0, points: 10, custom: { message: ['hot', ''] } }] },
    ],
  };

  const figure = (shown?: Figure) =>
    shown ? ` ${shown.sign ?? ''}${shown.isPoints ? 'P' : '$'}${shown.value}` : '';
  const read = (
    form: LineForm,
    changes = {},
    hidden: 'hidePrice' | 'hideZeroPrice' | 'nothing' = 'nothing',
  ) =>
    lineRows({ ...set, ...changes } as unknown as OrderItem, form, { hidePrice: false, [hidden]: true })
      .flatMap(({ lead, item, beside, end, messages, modifiers }) => [
        lead + item.name + figure(beside) + figure(end),
        ...messages,
        ...modifiers.map(({ lead, item, price }) => lead + item.name + figure(price)),
      ])
      .join(' | ');

  it.each<[LineForm, string]>([
    ['cart', '2 x Bento $30 | 2x + Egg +$1.5 | 3 x Tea + $0 | hot'],
    ['courtCart', '2 x Bento $30 | + Egg | 6 x Tea | hot'],
    ['editable', '2 x Bento $12 $30 | 2x + Egg +$1.5 | 3 x Tea $0 | hot'],
    ['courtEditable', '2 x Bento $30 | + Egg | + Onion | 6 x Tea'],
    ['summary', '2 x Big - Bento $12 $30 | 2x Egg +$1.5 | 1x Onion | x3 Tea +$0 | hot'],
    ['courtSummary', '2 x Big - Bento $30 | 2x Egg + $1.5 | 1x Onion | Tea'],
  ])('in the form %s', (form, rows) => {
    expect(read(form)).toBe(rows);
    expect(read(form, {}, 'hidePrice').match(/\$[\d.]+/g)).toEqual(form === 'cart' ? ['$0'] : null);
    expect(read(form, {}, 'hideZeroPrice')).toBe(rows.replace(/ (\+ ?)?\$0/, ''));
  });

  it.each<[LineForm, RegExp]>([
    ['cart', /^2 x Bento P80 /],
    ['editable', /^2 x Bento \$12 P80 /],
    ['summary', /^2 x Big - Bento P30 P80 .* 3 x Tea \+P10 /],
  ])('name the points that it is paid with, in the form %s', (form, rows) => {
    expect(read(form, { categoryType: 'points' })).toMatch(rows);
  });
});
