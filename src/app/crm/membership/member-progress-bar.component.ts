import { Component, inject } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslateService } from '@ngx-translate/core';
import { MemberContext } from '../../core/context/member-context';
import type { Membership, TierPolicy } from '../../model/member/member';
import { calcIsMax, calcProgress, genNextTierName, genRemainingPoints } from '../../model/member/tiers';
import { screenParts } from '../../ui/widgets/screen-parts';

/** How far the member has come towards the next tier. */
@Component({
  selector: 'app-member-progress-bar',
  imports: [MatProgressBar, screenParts],
  host: { class: 'flex items-center gap-4' },
  template: `
    @let hint = genTierHint();
    <div class="flex min-w-0 flex-1 flex-col gap-2">
      <p class="font-semibold">
        @if (isMax) {
          {{ 'crm.home.member-header-card.points-max' | translate }}
        } @else {
          {{
            'crm.home.member-header-card.point-display' | translate: { points: membership?.tierPoints ?? 0 }
          }}
          <span class="font-normal text-ink-soft">
            /
            {{
              'crm.home.member-header-card.point-display'
                | translate: { points: membership?.memberTierPolicy?.pointsToNextTier ?? 0 }
            }}
          </span>
        }
      </p>
      <mat-progress-bar [value]="value" [attr.aria-label]="hint" />
      <p class="ui-note">{{ hint }}</p>
    </div>
    <div class="flex max-w-24 flex-none flex-col items-center text-center font-semibold text-brand-ink">
      @if (isMax) {
        <app-icon source="mat" name="workspace_premium" [size]="32" />
        <span>Max</span>
      } @else {
        @if (picture; as address) {
          <img class="size-10" alt="" [src]="address" />
        }
        <span [class]="nextTierName.length <= 4 ? 'whitespace-nowrap' : 'wrap-anywhere'">{{
          nextTierName
        }}</span>
      }
    </div>
  `,
})
export class MemberProgressBarComponent {
  private readonly context = inject(MemberContext);
  private readonly t = inject(TranslateService);

  protected get membership(): Membership | null {
    return this.context.membership;
  }

  protected get isMax(): boolean {
    return calcIsMax(this.membership, this.policies);
  }

  protected get value(): number {
    return calcProgress(this.membership);
  }

  protected get nextTierName(): string {
    return genNextTierName(this.membership, this.policies);
  }

  protected get picture(): string | undefined {
    const name = this.membership?.memberTierPolicy?.nextTierPolicy?.name ?? '';
    return /^([bB]asic|[sS]ilver|[gG]old)$/.test(name)
      ? `assets/images/${name.toLowerCase()}-member.png`
      : undefined;
  }

  private get policies(): TierPolicy[] {
    return this.context.crm?.memberTierPolicies ?? [];
  }

  protected genTierHint(): string {
    const { membership, nextTierName: tier } = this;
    return this.isMax
      ? this.t.instant('crm.home.member-header-card.top-tier-msg')
      : this.t.instant('crm.home.member-header-card.progress-desc', {
          points: genRemainingPoints(membership),
          tier,
        });
  }
}
