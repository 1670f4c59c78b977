import { type Surroundings, showOrder } from '../../../../testing/order-card';
import type { PlacedLine, PlacedOrder } from '../../../model/order/placed-order';
import { OrderDetailsComponent } from '../receipt/order-details.component';
import { OrderCardComponent } from './order-card.component';
import { paymentLabel } from './payment-label';
import { receiptChoice } from './receipt-choice';

type Fields = Partial<PlacedOrder>;

const ROWS = 'app-order-totals :is(.price-row:not(.created-at), .tax-amount)';
const figures = { total: 10, grandTotal: 9 };
const gst = { name: 'GST', amount: 1.2, inclusive: 1 };
const added = (name: string, more = {}) => ({ name, amount: 0.5, inclusive: 0, ...more });
const line = (fields: Partial<PlacedLine>) => ({
  quantity: 2,
  items: [{ name: 'Laksa', quantity: 1 }],
  ...fields,
});

describe("an order's totals", () => {
  const plain = ['Paid', 'Subtotal $ 10', 'Total Amount: $ 9'];
  const layout = {
    takeaway: [{ title: 'total', data: [{ title: 'total' }, { title: 'nothing' }, { title: 'subtotal' }] }],
  };

  it.each<[string, Fields, string[], Surroundings?]>([
    [
      'charges and the discount in their order',
      { payment: 'cash', service: 1, discount: 2, handling: 0.5, tips: 3 },
      [
        'Payment Method Cash',
        'Subtotal $ 10',
        'Pickup Charge $ 0.5',
        'Service charge $ 1',
        'Discount -$ 2',
        'Tips $ 3',
        'Total Amount: $ 9',
      ],
    ],
    [
      'no negative rounding, no empty tax, no remark of a takeaway',
      { rounding: -0.02, taxes: [added('Levy', { amount: 0 })], note: 'Hot' },
      plain,
    ],
    [
      "a delivery's change, fee and remark",
      { type: 'delivery', payment: 'mpayVISA', codIntendedPayAmount: 50, shipping: 4, note: 'Ring' },
      [
        'Payment Method Visa Change for $ 50',
        'Subtotal $ 10',
        'Delivery Charge $ 4',
        'Total Amount: $ 9',
        'Remark: Ring',
      ],
      { menu: { hideTotal: true } },
    ],
    [
      'a single added tax at once',
      { type: 'byod', tax: 0.5, taxes: [added('Levy')] },
      ['Subtotal $ 10', 'Tax $ 0.5', 'Levy ($ 0.5)', 'Total Amount: $ 9'],
    ],
    [
      'the later of two payments with points once, and what else is waived',
      {
        payments: [
          { type: 'points', detail: { usedPoints: 5, total: 1 } },
          { type: 'points', waivePayment: true, detail: { quantity: 200, total: '2', amount: 2 } },
          { type: 'cashcoupon', waivePayment: true, detail: { amount: 3 } },
        ],
      },
      ['Paid', 'Subtotal $ 10', 'Total Amount: $ 9', 'Used point(s)(200) - $ 2', 'Cash Coupon -$ 3'],
    ],
    [
      'what the e-wallet has paid beside the points',
      {
        payment: 'ecredit',
        gateway: 'ewallet',
        chargeAmount: 7,
        payments: [{ type: 'points', waivePayment: true, detail: { usedPoints: 200, total: 2, amount: 2 } }],
      },
      ['Payment Method E-wallet $ 7', 'Subtotal $ 10', 'Total Amount: $ 9', 'Used point(s)(200) - $ 2'],
    ],
    [
      'no tax where prices are hidden',
      { tax: 0.5, taxes: [added('Levy')] },
      plain,
      { menu: { hideOrderHistPrice: true } },
    ],
    ['no "Paid" for an unpaid order', { paid: false }, plain.slice(1)],
    ['nothing where the menu hides totals', {}, [], { menu: { hideTotal: true } }],
    ["nothing beside the till's own receipt", { posReceipt: 'TOTAL 9' }, []],
    [
      "a brand's own rows",
      {},
      ['Total Amount: $ 9', 'Subtotal $ 10'],
      { settings: { customLayout: { order_card: layout } } },
    ],
  ])('show %s', (_, order, rows, around) => {
    expect(showOrder(OrderCardComponent, { ...figures, ...order }, around).read(ROWS)).toEqual(rows);
  });

  it("keep a food court's taxes, and what the guest opened, when a live update replaces them", () => {
    const answer = (): Fields => ({
      taxes: [
        { ...gst, storeId: 1 },
        added('City', { storeId: '2' }),
        added('Levy', { storeId: 2 }),
        added('Nil', { amount: 0 }),
      ],
      subs: [
        { id: 11, storeId: 1, total: 6 },
        { id: 12, storeId: 2, total: 4, tax: 1 },
      ],
    });
    const stores = [
      { id: 1, name: 'Satay' },
      { id: 2, name: 'Steam' },
    ];
    const around = { inputs: { court: true }, context: { court: { stores } } };
    const { read, tap, update } = showOrder(OrderCardComponent, { ...figures, tax: 1, ...answer() }, around);
    expect(read('app-order-totals .tax-amount')).toEqual([]);

    tap('Tax inclusive');
    update({ ...answer(), taxes: [{ ...gst, amount: 2, storeId: 1 }, ...answer().taxes!.slice(1)] });
    expect(read('app-order-totals .tax-amount')).toEqual(['Satay - GST ($ 2)']);
    expect(read('app-sub-orders :is(.price-row, .tax-amount)')).toEqual([
      'Subtotal (Tax inclusive) $ 6',
      'GST - ( $ 2 )',
      'Subtotal $ 4',
      'Tax $ 1',
      'City - ( $ 0.5 )',
      'Levy - ( $ 0.5 )',
    ]);
  });

  it.each<[Fields, string]>([
    [{ subpay: 'apple' }, ''],
    [{ payment: 'mpgs', subpay: 'apple' }, 'payments.applepay'],
    [{ payment: 'mpgs', subpay: 'apple', cardBrand: 'visa' }, 'payments.creditcard'],
    [{ payment: 'mpgs', cardBrand: 'AMEX' }, 'payments.amex'],
    [{ payment: 'xendit' }, ''],
    [{ payment: 'linepay', gateway: 'taishin' }, 'payments.line-pay-redirect'],
    [{ payment: 'MPay-Octopus' }, 'payments.oepay'],
  ])('name the payment %j', (order, label) => {
    expect(paymentLabel(order)).toBe(label);
  });

  it.each<[PlacedOrder['receiptOption'], unknown]>([
    [
      { type: 'donate', value: '9' },
      { value: '9', display: 'Red Cross' },
    ],
    [{ type: 'donate', value: '1' }, false],
    [
      { type: 'carrier', value: null, subType: 'app' },
      { name: 'app', display: 'In the app' },
    ],
    [{ type: 'carrier', value: '/AB12', subType: 'phone' }, { display: '/AB12' }],
    [{ type: 'paper' }, undefined],
  ])('show the receipt choice %j without writing into the settings', (chosen, shown) => {
    const fields = [
      Object.freeze({ name: 'donate', options: [{ value: '9', display: 'Red Cross' }] }),
      Object.freeze({ name: 'carrier', options: [{ name: 'app', display: 'In the app' }] }),
    ];
    expect(receiptChoice(chosen, fields).receiptOptionValue).toEqual(shown);
  });
});

describe("an order's lines", () => {
  const egg = { name: 'Egg', quantity: 1, price: 1.5 };

  it.each<[string, Fields, string[]]>([
    ['the price of all units', { orderitems: [line({ total: 12 })] }, ['x2 Laksa $ 24']],
    [
      "a table's line priced by the unit",
      { type: 'byod', total: 24, orderitems: [line({ total: 12 })] },
      ['x2 Laksa $ 24'],
    ],
    [
      "a table's line priced as a whole",
      { type: 'byod', total: 12, orderitems: [line({ total: 12 })] },
      ['x2 Laksa $ 12'],
    ],
    ...['24.00', 36].map((total): [string, Fields, string[]] => [
      `a table's line by the unit, where another was taken off and the sum is ${total}`,
      {
        type: 'byod',
        total: total as number,
        orderitems: [line({ total: 12 }), line({ total: 12, quantity: 1, voided: true })],
      },
      ['x2 Laksa $ 24', 'Laksa $ 12'],
    ]),
    ['points', { orderitems: [line({ total: 0, usedPoints: 50 })] }, ['x2 Laksa 100 points']],
    [
      'modifiers from the groups',
      {
        orderitems: [
          { quantity: 1, total: 9, groups: [{ items: [{ name: 'Laksa', mgroups: [{ items: [egg] }] }] }] },
        ],
      },
      ['Laksa $ 9', 'x1 Egg $ 1.5'],
    ],
  ])('show %s', (_, order, rows) => {
    expect(showOrder(OrderDetailsComponent, order).read('.item-container')).toEqual(rows);
  });

  it('come to the total with all that is charged on top', () => {
    const sums = {
      total: 20,
      discount: 2,
      service: 1.8,
      tax: 1.78,
      tips: 3,
      rounding: 0.02,
      grandTotal: 24.6,
    };
    expect(showOrder(OrderDetailsComponent, sums).read('.order-payment-details p')).toEqual([
      'Subtotal $ 20',
      'Discount -$ 2',
      'Tax $ 1.78',
      'Service charge $ 1.8',
      'Rounding $ 0.02',
      'Tips $ 3',
      'Total $ 24.6',
    ]);
  });

  it('count gifts by their quantity, and price only those that cost something', () => {
    const gifts = [
      { quantity: 2, total: 0, items: [{ name: 'Tea', quantity: 1 }] },
      { quantity: 2, total: 3, items: [{ name: 'Cake' }, egg] },
    ];
    expect(showOrder(OrderCardComponent, { gifts }).read('.qty-n-item')).toEqual([
      'Tea x2',
      'Cake ($ 6)',
      'Egg x2',
    ]);
  });
});
