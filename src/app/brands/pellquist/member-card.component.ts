import { Component, inject, input, output } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MemberContext } from '../../core/context/member-context';
import { CrmQrCodeDisplayComponent } from '../../crm/home/member/crm-qr-code-display.component';
import { membershipCode } from '../../model/member/membership-code';
import { NumberDisplayPipe } from '../../ui/formatters/number-display.pipe';
import { screenParts } from '../../ui/widgets/screen-parts';

/** The member's name, code and points, or the invitation to log in, on the brand's picture. */
@Component({
  selector: 'app-pellquist-member-card',
  imports: [NumberDisplayPipe, screenParts],
  host: {
    class: 'flex min-h-32 flex-col justify-between gap-4 rounded-lg bg-ink bg-cover bg-center p-4 text-white',
    '[style.background-image]': '"url(assets/images/pellquist_bg.png)"',
  },
  template: `
    @if (context.isMember()) {
      <div class="flex items-start gap-2">
        <div class="min-w-0 flex-1 wrap-anywhere">
          <p class="text-lg font-semibold">{{ context.member?.name }}</p>
          <p translate="no">{{ getMembershipCode() }}</p>
        </div>
        @if (!smallButtons()) {
          <button
            type="button"
            class="ui-btn ui-btn-secondary ui-btn-small mt-1.5"
            (throttleClick)="membership.emit()"
          >
            {{ 'modules.home.home-page.membership' | translate }}
          </button>
        }
        @let qrLabel = 'crm.home-page.member-card' | translate;
        <button
          appIconButton="qr_code"
          class="bg-surface text-brand-ink"
          [label]="qrLabel"
          (throttleClick)="showMemberQrCode(qrLabel)"
        ></button>
      </div>
      @if (context.crm?.features?.includes('point')) {
        <div>
          <p>{{ 'modules.home.home-page.total-points' | translate }}</p>
          <p class="member-points text-2xl font-semibold">{{ context.membership?.usablePoints ?? 0 }}</p>
          @if (context.crm?.features?.includes('point-as-cash')) {
            <p class="flex items-center gap-1">
              <app-icon source="mat" name="star" [size]="16" />
              {{ pointToMoneyRatio | numberDisplay }}P =
            </p>
          }
        </div>
      }
    } @else if (invites()) {
      <h2 class="my-auto text-center text-xl font-semibold">
        {{ 'modules.home.home-page.login-msg' | translate }}
      </h2>
    }
  `,
})
export class PellquistMemberCardComponent {
  readonly smallButtons = input.required<boolean>();
  readonly invites = input.required<boolean>();

  readonly membership = output();

  protected readonly context = inject(MemberContext);
  protected readonly pointToMoneyRatio = Math.round(10 * Number(this.context.crm?.pointToMoneyRatio)) / 10;
  private readonly bottomSheet = inject(MatBottomSheet);

  protected getMembershipCode(): string {
    return membershipCode(this.context.member, this.context.membership);
  }

  protected showMemberQrCode(ariaLabel: string): void {
    this.bottomSheet.open(CrmQrCodeDisplayComponent, { ariaLabel });
  }
}
