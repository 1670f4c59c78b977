/*
 * Works out, when the page is built, which address fields are still open, shows them as a form,
 * and on submit sends the merged address to the saved addresses. What the save returns, not what
 * was typed, becomes the delivery address in the directory context, and then the modals close. The
 * field initialisers build on each other: settings and known address first, then the open fields,
 * then the form.
 */
import { Component, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { DELIVERY, DirectoryContext } from '../../../core/context/directory-context';
import { AddressFieldsComponent, addressForm } from '../../../directory/address/address-fields.component';
import { SavedAddresses } from '../../../directory/address/saved-addresses';
import { DirectoryContextManager } from '../../../directory/directory-context-manager';
import type { Address } from '../../../model/member/member-records';
import { BasePage } from '../../../ui/bases/base-page';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { isOneLineAddress, openAddressFields } from './address-check';

/** Asks for what the delivery address lacks, and saves it. */
@Component({
  selector: 'app-address-details',
  imports: [AddressFieldsComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="isOverAnother" />
    <form class="contents" novalidate (submit)="$event.preventDefault(); confirm()">
      <div class="ui-body px-4">
        <div class="mx-auto max-w-100">
          <h1 class="pb-6 text-center text-xl font-semibold">
            {{ 'byod.dialogs.address-details-dialog.title' | translate }}
          </h1>
          <app-address-fields [fields]="fields" [form]="form" />
        </div>
      </div>
      <footer class="ui-action-bar">
        <button type="submit" class="ui-btn ui-btn-primary" [attr.aria-busy]="isSaving()">
          {{ 'byod.dialogs.address-details-dialog.confirm' | translate }}
        </button>
      </footer>
    </form>
  `,
})
export default class AddressDetailsComponent extends BasePage {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly savedAddresses = inject(SavedAddresses);
  private readonly destroyRef = inject(DestroyRef);
  private readonly addressFields = this.getSetting('form.addressFields');
  private readonly address: Partial<Address> = this.directoryContext.state?.deliveryAddress ?? {};

  /**
   * With a street present and a required floor empty, only the floor and the note are left to ask.
   * Each field is copied before it is made editable, so the records of the settings stay as they
   * are.
   */
  protected readonly fields = openAddressFields(this.addressFields, this.address).map((field) => ({
    ...field,
    editable: true,
  }));
  protected readonly form = addressForm(this.fields, this.address);
  /**
   * At a depth of 1 there is no other modal to go back to, and the bar gets no back button.
   */
  protected readonly isOverAnother = this.routingService.auxDepth > 1;
  protected readonly isSaving = signal(false);

  /**
   * A required view query throws when read before the view exists, so it is read in confirm and
   * not in an initialiser.
   */
  private readonly typed = viewChild.required(AddressFieldsComponent);

  async confirm(): Promise<void> {
    // The button is marked busy but not disabled, so a second submit still gets here and has to be
    // dropped.
    if (this.isSaving() || !this.typed().check()) return;
    this.isSaving.set(true);
    // A copy: the checkout must not take for complete what the backend doesn't have.
    const completed = {
      ...this.address,
      ...this.form.getRawValue(),
      geocode: isOneLineAddress(this.addressFields),
      brandId: this.context.brandId,
    };
    try {
      // The id of the known address goes along, and is undefined if there was none.
      const saved = await this.savedAddresses.save(completed, this.address.id);
      // The page may be gone by the time the save ends. Then neither the delivery choice nor the
      // route may change.
      if (!this.destroyRef.destroyed) this.deliverTo(saved);
    } catch (error) {
      // Released on failure alone: after a success the page is closing, and another submit must
      // not save again.
      this.isSaving.set(false);
      if (!this.destroyRef.destroyed) this.dialogService.showError(error);
    }
  }

  /**
   * Copies the state first, sets mode, address and store on top of it, makes that final, and only
   * then leaves.
   */
  private deliverTo(address: Address): void {
    const manager = this.directoryContextManager;
    // After a reload only the confirmed choice has the time.
    this.directoryContext.cloneStateToTemp();
    manager.setSelectedMode(DELIVERY);
    manager.setSelectedDeliveryAddress(address);
    manager.setSelectedStoreId(this.context.store);
    manager.setFinalState();
    this.routingService.navigateCloseAllModal();
  }
}
