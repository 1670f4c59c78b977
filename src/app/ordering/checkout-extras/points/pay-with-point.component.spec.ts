/*
 * Checks the arithmetic of point steps by itself, then the widget that proposes, confirms and
 * removes a redemption. The widget only emits whether it is open and confirmed, so open() stands
 * in for the checkout and binds those answers back as inputs. Later figures from a calculation are
 * played by further bind() calls.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { enterStore } from '../../../../testing/enter-store';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { OrderFlowManager } from '../../../engine/flow/order-flow-manager';
import type { Json } from '../../../model/data';
import { PayWithPointComponent } from './pay-with-point.component';
import { pointRules, stepped } from './point-steps';

describe('points', () => {
  it.each([
    [650, 1, 700],
    [730, 1, 700],
    [730, -1, 650],
    [30, -1, 0],
  ] as const)('step from %i by %i to %i, in fifties up to 700', (from, direction, to) => {
    // 730 + 50 passes the most and stops at 700, while 730 - 50 = 680 is floored to the step at
    // 650. 30 - 50 is negative and ends at 0.
    expect(stepped(from, direction, 700, pointRules({ redeemPointFactor: 50 }))).toBe(to);
  });

  it("go by the membership's terms before the programme's, and survive odd ones", () => {
    const crm = { pointToMoneyRatio: 10, redeemPointFactor: 0, smallestPointsUnit: 50, redeemPointMin: 20 };
    // The minimum is read from the programme alone, so the membership's 3 is ignored. A factor of
    // 0 becomes 1, and a unit of 50 needs 2 decimals, log10(50) rounded up.
    expect(pointRules({ pointToMoneyRatio: 5, redeemPointMin: 3 }, crm)).toEqual({
      pointRatio: 5,
      redeemPointFactor: 1,
      smallestPointsUnit: 50,
      redeemPointMin: 20,
      decimals: 2,
    });
  });
});

describe('PayWithPointComponent', () => {
  function open(figures: Json, crm: Json = {}) {
    enterStore([], {}, 'takeaway', { crm: { pointToMoneyRatio: 100, ...crm } });
    const question = vi.spyOn(TestBed.inject(DialogService), 'showConfirm').mockReturnValue(of('confirm'));
    const fixture = TestBed.createComponent(PayWithPointComponent);
    const widget = fixture.componentInstance;
    // Inputs set in one call reach ngOnChanges together, which matters when a result changes the
    // maximum and the redeemed points at once.
    const bind = (inputs: Json) => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
    };
    const redeemed: number[] = [];
    widget.expandChanged.subscribe((expanded) => bind({ expanded }));
    widget.confirmChanged.subscribe((confirmed) => bind({ confirmed }));
    widget.confirmRedeemPoint.subscribe((points) => redeemed.push(points));
    bind({ usablePoints: 730, maxUsablePoints: 1000, grandTotal: 20, ...figures });
    const page = fixture.nativeElement as HTMLElement;
    const confirm = () => page.querySelector<HTMLButtonElement>('.ui-btn')!;
    return { widget, page, bind, confirm, redeemed, question };
  }

  // With a ratio of 100, 730 points are worth 7.3, even where 730 is no multiple of the step. A
  // unit of 100 and a ratio of 10 give 730 / 100 / 10 = 0.73. A maximum of 0 fails because the
  // minimum is at least 1.
  it.each<[string, Json, Json, string, boolean]>([
    ['the whole balance', {}, { redeemPointFactor: 50 }, '$ 7.3', true],
    ['no more than the sum', { grandTotal: 3.5 }, {}, '$ 3.5', true],
    ['raw points by their unit', {}, { smallestPointsUnit: 100, pointToMoneyRatio: 10 }, '$ 0.73', true],
    ['too few points', {}, { redeemPointMin: 800 }, '$ 7.3', false],
    ['an order that takes none', { maxUsablePoints: 0 }, {}, '$ 0', false],
  ])('proposes %s', (_, figures, crm, amount, canConfirm) => {
    const { widget, page, confirm } = open(figures, crm);
    const holdsUp: boolean[] = [];
    widget.choiceChanged.subscribe((waits) => holdsUp.push(waits));
    widget.showRedeemAdjuster();
    expect(holdsUp).toEqual([canConfirm]);
    expect(page.querySelector('[aria-live]')?.textContent.trim()).toBe(amount);
    expect(confirm().disabled).toBe(!canConfirm);
  });

  it('does not close over points that wait to be confirmed again: they are removed', async () => {
    const { widget, bind, confirm, redeemed, question } = open({});
    widget.showRedeemAdjuster();
    confirm().click();
    bind({ redeemedPoints: 730 });
    // The previous 730 is compared with the new maximum of 300; the new 300 alone would not show
    // that the confirmed choice no longer fits.
    bind({ maxUsablePoints: 300, redeemedPoints: 300 });
    // askAgain() changes the flags in a microtask queued before this one, so they are settled
    // afterwards.
    await Promise.resolve();
    expect([widget.expanded(), widget.confirmed()]).toEqual([true, false]);
    widget.showRedeemAdjuster();
    expect(question).toHaveBeenCalledOnce();
    // The lowered 300 was never confirmed, so it is not emitted. The 0 takes back the 730 handed
    // over earlier.
    expect([redeemed, widget.expanded()]).toEqual([[730, 0], false]);
  });

  it('stays shut for a member who has to complete the profile', () => {
    const { widget } = open({});
    vi.spyOn(TestBed.inject(MemberContext), 'isLimitedMember').mockReturnValue(true);
    const prompt = vi.spyOn(TestBed.inject(OrderFlowManager), 'displayFillProfileAlert').mockReturnValue();
    widget.showRedeemAdjuster();
    expect([widget.expanded(), prompt.mock.calls.length]).toEqual([false, 1]);
  });
});
