/*
 * Fills the shared QR sheet with the member's code, a caption and a button to finish. The picture
 * comes from the membership's `qrcode`, the caption from `membershipCode`, and both are getters,
 * so they are read anew at each check of the view. The sheet's own close button and the button
 * below the code both end in `closeSheet()`.
 */
import { Component, inject } from '@angular/core';
import { MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberContext } from '../../../core/context/member-context';
import { membershipCode } from '../../../model/member/membership-code';
import { QrSheetComponent } from './qr-sheet.component';

/** A bottom sheet with the member's QR code, to be scanned at the counter. */
@Component({
  selector: 'app-qr-code-display',
  imports: [QrSheetComponent, TranslatePipe],
  template: `
    <app-qr-sheet
      [instruction]="'crm.home.home-page.scan-msg' | translate"
      [code]="code"
      [caption]="getMembershipCode()"
      (closed)="closeSheet()"
    >
      <button type="button" class="btn-qr-done ui-btn ui-btn-primary w-full" (click)="closeSheet()">
        {{ 'buttons.done' | translate }}
      </button>
    </app-qr-sheet>
  `,
})
export class QrCodeDisplayComponent {
  private readonly memberContext = inject(MemberContext);
  private readonly sheet = inject(MatBottomSheetRef);

  /**
   * A missing or empty `qrcode` becomes null, because the sheet would draw an empty text as a
   * code. With null the sheet leaves out the caption too.
   */
  protected get code(): string | null {
    return String(this.memberContext.membership?.qrcode || '') || null;
  }

  closeSheet(): void {
    this.sheet.dismiss();
  }

  getMembershipCode(): string {
    return membershipCode(this.memberContext.member, this.memberContext.membership);
  }
}
