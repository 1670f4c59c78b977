import { Component, inject } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberContext } from '../../core/context/member-context';
import { type TierProgress, tierProgress } from '../../model/member/tiers';
import { IconComponent } from '../../ui/widgets/pictures/icon.component';

/** How far the member has come towards the next tier. */
@Component({
  selector: 'app-member-progress-bar',
  imports: [IconComponent, MatProgressBar, TranslatePipe],
  host: { class: 'flex items-center gap-4' },
  template: `
    @let tier = progress;
    @let hint =
      tier.isMax
        ? ('crm.home.member-header-card.top-tier-msg' | translate)
        : ('crm.home.member-header-card.progress-desc'
          | translate: { points: tier.remaining, tier: tier.nextTierName });
    <div class="flex min-w-0 flex-1 flex-col gap-2">
      <p class="font-semibold">
        @if (tier.isMax) {
          {{ 'crm.home.member-header-card.points-max' | translate }}
        } @else {
          {{ 'crm.home.member-header-card.point-display' | translate: { points: tier.points } }}
          <span class="font-normal text-ink-soft">
            / {{ 'crm.home.member-header-card.point-display' | translate: { points: tier.goal } }}
          </span>
        }
      </p>
      <mat-progress-bar [value]="tier.value" [attr.aria-label]="hint" />
      <p class="ui-note">{{ hint }}</p>
    </div>
    <div class="flex max-w-24 flex-none flex-col items-center text-center font-semibold text-brand-ink">
      @if (tier.isMax) {
        <app-icon source="mat" name="workspace_premium" [size]="32" />
        <span>Max</span>
      } @else {
        @if (picture; as address) {
          <img class="size-10" alt="" [src]="address" />
        }
        <span [class]="tier.nextTierName.length <= 4 ? 'whitespace-nowrap' : 'wrap-anywhere'">{{
          tier.nextTierName
        }}</span>
      }
    </div>
  `,
})
export class MemberProgressBarComponent {
  private readonly context = inject(MemberContext);

  protected get progress(): TierProgress {
    return tierProgress(this.context.membership, this.context.crm?.memberTierPolicies ?? []);
  }

  protected get picture(): string | undefined {
    const name = this.context.membership?.memberTierPolicy?.nextTierPolicy?.name ?? '';
    return /^([bB]asic|[sS]ilver|[gG]old)$/.test(name)
      ? `assets/images/${name.toLowerCase()}-member.png`
      : undefined;
  }
}
