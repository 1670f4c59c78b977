import { Injectable, inject } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import type { DialogHandle } from '../../core/dialog/dialog-controller';
import { DialogService } from '../../core/dialog/dialog.service';
import { CrmRoutingService } from '../../core/member/crm-routing.service';
import { StoreService } from '../../ui/services/classic/store.service';
import { LoginPopupComponent } from './login-popup.component';

/** Who may order from the locator, and how the others are asked to sign in. */
@Injectable({ providedIn: 'root' })
export class OrderOrLogin {
  private readonly context = inject(MemberContext);
  private readonly storeService = inject(StoreService);
  private readonly routingService = inject(CrmRoutingService);
  private readonly dialogService = inject(DialogService);
  private popup?: DialogHandle;

  /** Opens ordering in the current store. */
  order(mode: string, guestCanPlace: boolean): void {
    if (this.mayOrder(guestCanPlace)) this.storeService.openByod(mode);
    else this.askToLogIn();
  }

  mayOrder(guestCanPlace: boolean): boolean {
    return guestCanPlace || this.context.isSignedIn() || !!this.context.continueAsGuest;
  }

  askToLogIn(): void {
    if (!this.storeService.getUseLoginPopup()) return this.routingService.goLogin();
    if (this.popup) return;
    this.popup = this.dialogService.openDialog(LoginPopupComponent, {}, { panelClass: 'login-popup' });
    this.popup.afterClosed().subscribe(() => (this.popup = undefined));
  }
}
