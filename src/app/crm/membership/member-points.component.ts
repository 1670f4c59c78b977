import { Component, inject, input } from '@angular/core';
import { SettingManager } from '../../core/config/setting-manager';
import { MemberContext } from '../../core/context/member-context';
import { ownDateText } from '../../ui/formatters/date-text';
import { screenParts } from '../../ui/widgets/screen-parts';
import { KolvexCurrencyPipe } from '../shell/kolvex-currency.pipe';
import { type PointEntry, getMoneyToPointRatio } from './member-facts';

/** The member's points, what earns them, and how long they and the membership last. */
@Component({
  selector: 'app-member-points',
  imports: [KolvexCurrencyPipe, screenParts],
  host: { class: 'flex items-start justify-between gap-4' },
  template: `
    @if (context.membership; as membership) {
      @let isPending = membership.status === 'pending';
      @let na = 'crm.membership.membership-page.na' | translate;
      @let money = ratio | kolvexCurrency;
      @let rule = money + ' = 1 ' + ('crm.membership.membership-page.p' | translate);
      <div class="min-w-0 flex-1">
        @if (money && options.pointEarnable) {
          <p class="ui-note">{{ rule }}</p>
        }
        @if (isPending || !options.showLifetimeStamps) {
          <p class="member-points text-2xl font-semibold">{{ isPending ? na : membership.usablePoints }}</p>
        }
        <p class="font-medium">
          {{ membership.usablePoints ?? 0 }} {{ 'crm.membership.membership-page.member-point' | translate }}
        </p>
        @if (money && options.showPointRule) {
          <p class="ui-note">{{ rule }}</p>
          @if (context.crm?.features?.includes('member-tier-policy')) {
            <p class="ui-note">{{ money }} = <app-icon source="mat" name="star" [size]="12" /> 1 P</p>
          }
        }
        @if (membership.pointsExpire && context.crm?.['showPointExpiry']) {
          <p class="ui-note">
            {{ 'crm.home-page.points-expire' | translate }} {{ day(membership.pointsExpire) }}
          </p>
        }
        <div class="mt-2 empty:hidden">
          @if (isPending) {
            <p class="ui-note">{{ na }}</p>
          } @else {
            @for (entry of expiringPoints(); track entry) {
              @let params = { tem: entry.balance ?? 0, date: day(entry.expire, 'yyyy-MM-dd') };
              <p class="ui-note">
                {{ 'crm.membership.membership-page.point-will-expire' | translate: params }}
              </p>
            }
          }
        </div>
      </div>
      @if (!options.hideExpiryDate && membership.expire) {
        <div class="flex flex-none flex-col items-end gap-0.5">
          <p class="ui-note">{{ 'crm.membership.membership-page.valid-until' | translate }}</p>
          @if (membership.status === 'expired') {
            <p class="ui-tag ui-tag-bad">{{ 'crm.membership.membership-page.expired' | translate }}</p>
          }
          <p class="font-medium">{{ isPending ? na : day(membership.expire) }}</p>
        </div>
      }
    }
  `,
})
export class MemberPointsComponent {
  readonly expiringPoints = input.required<PointEntry[]>();

  protected readonly context = inject(MemberContext);
  private readonly settingManager = inject(SettingManager);

  protected readonly options = {
    hideExpiryDate: this.settingManager.get('crm.hideExpiryDate', false),
    pointEarnable: this.settingManager.get('crm.pointEarnable', false),
    showPointRule: this.settingManager.get('crm.showPointRuleOnProfilePage', false),
    showLifetimeStamps: this.settingManager.get('showLifetimeStamps', false),
  };

  protected get ratio(): number | null {
    return getMoneyToPointRatio(this.context.membership, this.context.crm);
  }

  protected day(moment: number | string | undefined, pattern = 'dd-MM-yyyy'): string {
    return moment ? ownDateText(moment, pattern, this.context.userLang) : '-';
  }
}
