/*
 * Supplies the template with the member's code and closes the sheet it is shown in. The app
 * context decides which kind of code is used, while the member context supplies its value.
 */
import { Component, inject } from '@angular/core';
import { MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { IconComponent } from './icon.component';
import { QrCodeComponent } from './qr-code.component';

/** A bottom sheet with the member's QR code, to be scanned at the counter. */
@Component({
  selector: 'app-qr-code-display',
  imports: [IconComponent, MatButton, QrCodeComponent, TranslatePipe],
  templateUrl: './qr-code-display.component.html',
})
export class QrCodeDisplayComponent {
  protected readonly memberContext = inject(MemberContext);
  private readonly context = inject(AppContext);
  private readonly sheet = inject(MatBottomSheetRef);

  closeSheet(): void {
    this.sheet.dismiss();
  }

  /**
   * A `cardNo` in the app context selects the card number, and a member without one then gets an
   * empty text, not an id. Otherwise the first filled value of `backendId`, `id` and the member's
   * id is taken: an empty `backendId` with `id` 12 gives "12".
   */
  getMembershipCode(): string {
    const { member, membership } = this.memberContext;
    if (this.context.member?.cardNo) return member?.cardNo ?? '';
    if (!this.context.membership) return '';
    return String(membership?.['backendId'] || membership?.['id'] || member?.id || '');
  }
}
