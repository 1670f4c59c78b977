/*
 * Leads the discount card widget through its dialogs and checks which group sizes it offers and
 * has calculated. No dialog is drawn: a stubbed navigateModal reports the modal address as a
 * router event, and close() plays the guest's answer. Test and widget share one
 * PhDiscountCardService, so the order in which cards, events and callbacks arrive matters.
 */
import { TestBed } from '@angular/core/testing';
import { MatSelect } from '@angular/material/select';
import { By } from '@angular/platform-browser';
import { NavigationEnd, Router } from '@angular/router';
import type { Subject } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { PhDiscountCardService } from '../../../engine/choices/ph-discount-card.service';
import type { PhDiscountCard } from '../../../model/order/order-records';
import { PhDiscountCardComponent } from './ph-discount-card.component';

const discount = { conditions: [{ type: 'demo', demos: ['elder'] }], benefits: [{ paxDiscountable: true }] };
const cardsOf = (count: number): PhDiscountCard[] =>
  Array.from({ length: count }, (_, at) => ({ role: 'elder', name: `Lola ${at}`, number: `${at}` }));

describe('PhDiscountCardComponent', () => {
  // The group question is switched on, so the mode decides whether it comes before the cards: only
  // 'dinein' asks it. An explicit null is not replaced by the default list.
  function open(mode: string, enabledStoreIds: number[] | null = [], cards: PhDiscountCard[] = []) {
    const menu = { discounts: [discount], config: { isScPwdGroupSizeEnabled: true } };
    enterStore([], menu, mode, { discounts: [{ ...discount, enabledStoreIds }] });
    const service = TestBed.inject(PhDiscountCardService);
    // Has to precede createComponent: the widget builds its first list of sizes during
    // construction.
    service.setPhCards(cards);
    const arrive = (url: string) =>
      (TestBed.inject(Router).events as Subject<unknown>).next(new NavigationEnd(1, url, url));
    // dialogClosed() skips events until it has seen a modal address; without this one, '/checkout'
    // would not count as closing.
    const dialogs = vi
      .spyOn(TestBed.inject(RoutingService), 'navigateModal')
      .mockImplementation((path) => arrive(`/checkout(modal:${path})`));
    const fixture = TestBed.createComponent(PhDiscountCardComponent);
    const widget = fixture.componentInstance;
    const calculatedSizes: number[] = [];
    widget.phDiscountSubmitted.subscribe(() => calculatedSizes.push(service.groupSize));
    // The router event makes the widget note the dialog's size and put back the old one, so it
    // comes before the callback. Without an answer no callback runs.
    const close = (answer?: { groupSize?: number; cards?: PhDiscountCard[] }) => {
      if (answer?.cards) service.setPhCards(answer.cards);
      arrive('/checkout');
      if (answer) dialogs.mock.lastCall![1]!['callback'](answer);
      fixture.detectChanges();
    };
    const select = () => fixture.debugElement.query(By.directive(MatSelect)).componentInstance as MatSelect;
    return { widget, service, dialogs, close, select, calculatedSizes };
  }

  it.each([[[5]], [null]])('says so where the discount is for the stores %j', (storeIds) => {
    const { widget, dialogs } = open('takeaway', storeIds);
    const toast = vi.spyOn(TestBed.inject(DialogService), 'showToast').mockReturnValue();
    widget.showDiscountDiningInInputPopup();
    expect([toast.mock.calls.length, dialogs.mock.calls.length]).toEqual([1, 0]);
  });

  it('has every group size calculated, and keeps that of the total when a dialog is left', () => {
    const { widget, service, close, select, calculatedSizes } = open('dinein');
    widget.showDiscountDiningInInputPopup();
    close({ groupSize: 4 });
    close({ cards: cardsOf(3) });
    // Three cards in a group of 4 leave 4 - 3 + 1 = 2 choices, from 3 up.
    expect(select().options.map(({ value }) => value)).toEqual([3, 4]);
    select().options.first._selectViaInteraction();
    expect(calculatedSizes).toEqual([4, 3]);

    widget.showDiscountDiningInInputPopup();
    // The service holds 9 only while the card dialog is open; leaving it brings back 3 and emits
    // nothing.
    close({ groupSize: 9 });
    close();
    expect([service.groupSize, calculatedSizes.length]).toEqual([3, 2]);
  });

  it('offers the group sizes again to a guest who comes back to the checkout', () => {
    const { select } = open('takeaway', [], cardsOf(2));
    expect(select().options.map(({ value }) => value)).toEqual(Array.from({ length: 29 }, (_, at) => at + 2));
  });

  it('calculates without a group that is smaller than its cards', () => {
    const { widget, close, select, calculatedSizes } = open('dinein');
    widget.showDiscountDiningInInputPopup();
    close({ groupSize: 1 });
    close({ cards: cardsOf(2) });
    // A group of 1 is below its 2 cards and becomes 0, which groupSizes() takes as no limit: 2 to
    // 30 makes 29 choices.
    expect([calculatedSizes, select().options.length]).toEqual([[0], 29]);
  });
});
