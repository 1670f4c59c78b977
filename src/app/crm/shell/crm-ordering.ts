import { Injectable, inject } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { CrmRoutingService } from '../../core/member/crm-routing.service';
import { Data } from '../../model/data';
import { Store } from '../../model/store/store';
import { StoreService } from '../../ui/services/classic/store.service';

const offeredModes = ['dinein', 'takeaway', 'pickup'];
const modeSelector = { load: () => import('./mode-selector.component').then((m) => m.ModeSelectorComponent) };

/** The shortest way from a member page to a menu. */
@Injectable({ providedIn: 'root' })
export class CrmOrdering {
  private readonly context = inject(MemberContext);
  private readonly storeService = inject(StoreService);
  private readonly routingService = inject(CrmRoutingService);
  private readonly dialogService = inject(DialogService);
  private isAsking = false;

  start(): void {
    const { storeService } = this;
    const stores = this.context.brand?.stores ?? [];
    if (storeService.isSingleStoreMode())
      storeService.openByod(storeService.mode, storeService.spot, storeService.spotKey);
    else if (stores.length === 1) this.startAt(Data.toData(Store, stores[0]));
    else this.routingService.goDirectory();
  }

  /** Calls back with the mode that the guest picks, if any. */
  askForMode(modes: string[], picked: (mode: string) => void): void {
    if (this.isAsking) return;
    this.isAsking = true;
    this.dialogService
      .openDialog<string>(modeSelector, { modes }, { width: '80vw', maxWidth: '325px' })
      .afterClosed()
      .subscribe((mode) => mode && picked(mode))
      .add(() => (this.isAsking = false));
  }

  tellClosed(store: Store): void {
    const message = () => Data.toData(Store, store).lookup('closedMessage') ?? '';
    const [title, text] = store.closed
      ? ['crm.home.home-page.store-temp-closed-title', message()]
      : ['', 'crm.home.home-page.store-closed-msg'];
    this.dialogService.showAlert(title, text);
  }

  private startAt(store: Store): void {
    const { storeService } = this;
    storeService.setCurrentStore(store);
    if (!storeService.isCurrentStoreOpened()) return this.tellClosed(store);
    const modes = store.modes?.filter((mode) => offeredModes.includes(mode)) ?? [];
    if (modes.length > 1) this.askForMode(modes, (mode) => storeService.openByod(mode));
    else if (modes.length) storeService.openByod(modes[0]);
    // Delivery, for one, needs the directory's address step.
    else this.routingService.goDirectory();
  }
}
