/*
 * Loads the saved addresses, lets one be deleted and hands the chosen one to the parent. Each run
 * of `forEachMember` empties the list and calls `start`, which first gets a guest session if
 * nobody is signed in and then goes on to `getAddress`. All requests share one `BlockingRequest`.
 */
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { defer } from 'rxjs';
import { SavedAddresses } from '../../../directory/address/saved-addresses';
import { DirectoryService } from '../../../directory/directory.service';
import type { Address } from '../../../model/member/member-records';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BlockingRequest } from '../../login/forms/blocking-request';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { forEachMember } from '../../shell/member-arrival';
import { GuestLoginService } from './guest-login.service';

/** The saved addresses, to choose the one to deliver to. */
@Component({
  selector: 'app-store-delivery',
  imports: [screenParts],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './store-delivery.component.html',
})
export class StoreDeliveryComponent extends BaseCrmPage {
  readonly addAddressClicked = output();
  readonly addressChange = output<Address>();

  protected readonly addresses = signal<Address[]>([]);
  protected readonly selectedAddressId = signal<number | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  private readonly guestLoginService = inject(GuestLoginService);
  private readonly directoryService = inject(DirectoryService);
  private readonly savedAddresses = inject(SavedAddresses);
  private readonly destroyRef = inject(DestroyRef);
  private readonly request = new BlockingRequest();

  /**
   * The list and the choice are emptied before loading, so that one member's addresses don't stay
   * on screen for the next.
   */
  constructor() {
    super();
    forEachMember(0, () => {
      this.addresses.set([]);
      this.selectedAddressId.set(undefined);
      this.start();
    });
  }

  /**
   * Also clears an earlier failure, so it can be called again to retry from the login on.
   */
  protected start(): void {
    this.hasFailed.set(false);
    if (this.context.isSignedIn()) return this.getAddress();
    this.request.send(
      this.guestLoginService.guestLogin(),
      () => this.destroyRef.destroyed || this.getAddress(),
      (error) => {
        this.hasFailed.set(true);
        this.showError(error);
      },
    );
  }

  /**
   * Nothing is sent before the question is confirmed, and the row goes only after the removal has
   * succeeded. The choice is cleared whichever address was deleted.
   */
  protected deleteAddress(id: number): void {
    const remove = () =>
      this.request.send(
        defer(() => this.savedAddresses.remove(id)),
        () => {
          this.addresses.update((addresses) => addresses.filter((address) => address.id !== id));
          this.selectedAddressId.set(undefined);
        },
        (error) => this.showError(error),
      );
    const question = 'crm.locator.store-delivery.delete-question';
    this.showAlert('', question, (answer) => answer === 'confirm' && remove(), true);
  }

  /**
   * An id that is no longer in the list emits nothing.
   */
  protected confirmAddres(id: number): void {
    const address = this.addresses().find((entry) => entry.id === id);
    if (address) this.addressChange.emit(address);
  }

  private getAddress(): void {
    const { turn } = this.context;
    this.request.send(
      this.directoryService.getSavedAddress(false),
      (addresses) => {
        // If the context's `turn` has moved on while the answer was under way, the answer is
        // thrown away and the addresses are asked for again.
        if (turn !== this.context.turn) return this.getAddress();
        this.addresses.set(addresses);
      },
      () => this.hasFailed.set(true),
    );
  }
}
