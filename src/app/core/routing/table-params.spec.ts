import { tableParams } from './table-params';

it.each([
  ['stays on the way to the checkout', '/order/store/711/checkout', true],
  ['stays while its bill is being paid', '/order/store/711/pendingOrder', true],
  ['is named anew by the next menu', '/order/store/101/mode/dinein', false],
  ['is not shown with a receipt', '/order/store/711/order/5', false],
  ['is not taken along to another home', '/home/brand/10', false],
])('a table %s', (_, to, stays) => {
  expect(tableParams(to)).toEqual(stays ? {} : { spot: null, key: null });
});
