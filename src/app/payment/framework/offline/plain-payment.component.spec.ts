import { openGatewayPage } from '../../../../testing/gateway-page';

it.each([
  { gateway: 'dbsmax', method: 'paynow' },
  { gateway: 'xendit', method: 'xendit', sub: 'qrcode' },
])('the page for the code of %j opens only with a code', async (config) => {
  const { answer, choose, draw, seen } = openGatewayPage();
  await choose(config);
  await draw();
  seen.overlay = true;
  await answer({}, {});
  expect([seen.handed, seen.alerts, seen.overlay]).toEqual([[], ['pay.gateway-unavailable'], false]);
  await answer({}, { paymentUrl: '00020101' });
  expect(seen.handed).toMatchObject([{ id: 7 }]);
});
