import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../testing/enter-store';
import { RoutingService } from '../../core/routing/routing.service';
import { ItemDialogGuard } from './item-dialog.guard';

const menuFirst = (orderModeSelection: string) => ({ brand: { id: 2, orderModeSelection } });

it.each([
  ['takeaway', 'takeaway', {}, null],
  ['a missing table', 'dinein', {}, 'order/dialog/input-table-no'],
  ['pickup', 'pickup', {}, 'popup/store/900'],
  ['a mode to be chosen with the first item', 'takeaway', menuFirst('onItemClick'), 'directory/brand/2'],
  ['a mode to be chosen at the checkout', 'takeaway', menuFirst('onCheckOut'), null],
])('with %s asks what is missing in place of the item dialog', (_case, mode, context, asked) => {
  const { orderContext } = enterStore([], { settings: { userTable: true } }, mode, context);
  Object.assign(orderContext, { confirmedMode: false, fixedStoreId: false });
  const open = vi.spyOn(TestBed.inject(RoutingService), 'navigateModal').mockReturnValue();
  expect(TestBed.inject(ItemDialogGuard).canActivate()).toBe(!asked);
  expect(open.mock.calls.map(([path]) => path)).toEqual(asked ? [asked] : []);
});
