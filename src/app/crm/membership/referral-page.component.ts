import { Clipboard } from '@angular/cdk/clipboard';
import { Component, inject } from '@angular/core';
import { ShareService } from '../../device/share.service';
import { copyText } from '../../ordering/tracking/share/take-along';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import { AgreementService } from '../../ui/services/agreement.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { AgreementLinksComponent } from '../login/forms/agreement-links.component';
import { LoginFrameComponent } from '../login/forms/login-frame.component';
import { BaseCrmPage } from '../shell/base-crm-page';

/** The code with which a member invites friends. */
@Component({
  selector: 'app-referral-page',
  imports: [AgreementLinksComponent, LoginFrameComponent, SafeHtmlPipe, screenParts],
  providers: [LocaleStringPipe],
  host: { class: 'block h-full' },
  template: `
    <app-login-frame [heading]="'crm.membership.referral-page.referral' | translate">
      <img class="mx-auto mt-4 size-32" alt="" src="assets/images/hand_refer.png" />
      <h2 class="mt-4 text-center text-xl font-semibold">
        {{ 'crm.membership.referral-page.ref-header' | translate }}
      </h2>
      <div
        class="mt-2 text-center text-ink-soft contain-content"
        [innerHTML]="'crm.membership.referral-page.ref-msg' | translate | safeHtml"
      ></div>
      @if (referralCode) {
        <div class="mt-6 flex flex-wrap items-center gap-3 rounded-lg bg-(--P50) p-4">
          <p class="max-w-full flex-1">
            <span class="ui-note">{{ 'crm.membership.referral-page.referral-code' | translate }}</span>
            <span class="text-xl font-semibold tracking-wider wrap-break-word select-all" translate="no">{{
              referralCode
            }}</span>
          </p>
          <button type="button" class="ui-btn ui-btn-secondary ui-btn-small flex-none" (click)="copy()">
            {{ 'crm.membership.referral-page.copy' | translate }}
          </button>
        </div>
        @if (shouldDisplayShareBtn) {
          <button type="button" class="ui-btn ui-btn-primary mt-6" (throttleClick)="shared()">
            {{ 'crm.membership.referral-page.share-btn' | translate }}
          </button>
        }
      } @else {
        <p class="mt-6 rounded-lg bg-(--P50) p-4 text-center">
          {{ 'crm.membership.referral-page.no-code' | translate }}
        </p>
      }
      <app-agreement-links class="mt-6 text-center text-sm" trigger="referral" [agreements]="agreements" />
    </app-login-frame>
  `,
})
export default class ReferralPageComponent extends BaseCrmPage {
  private readonly localeStringPipe = inject(LocaleStringPipe);
  private readonly shareService = inject(ShareService);
  private readonly clipboard = inject(Clipboard);
  private readonly template = this.context.crm?.referralMsgTemplate;

  protected readonly agreements = inject(AgreementService).agreementSorting('referral', 'passive');
  protected readonly shouldDisplayShareBtn =
    !!this.template && (this.platformService.isNative() || 'share' in navigator);

  protected get referralCode(): string {
    return this.context.membership?.referralCode ?? '';
  }

  protected async copy(): Promise<void> {
    if (this.referralCode && (await copyText(this.referralCode, this.clipboard)))
      this.showToast('crm.membership.referral-page.copy-successful', 1000);
  }

  protected shared(): void {
    const [title, text] = ['name', 'template'].map((field) =>
      this.localeStringPipe.transform(this.template, this.context.userLang, field),
    );
    // As a function: a "$" in the code would be read as a pattern.
    void this.shareService.share({
      title,
      text: text.replace('%s', () => this.referralCode),
      dialogTitle: title,
    });
  }
}
