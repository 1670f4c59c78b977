import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DirectoryContext } from '../../core/context/directory-context';
import type { Address } from '../../model/member/member-records';
import type { AddressAnswer } from '../address/address-form.component';
import { DeliveryAddNewAddressComponent } from '../address/delivery-add-new-address.component';
import { PlaceLookup } from '../map/place-lookup';
import type { PinnedPlace } from '../map/places';

/** What the page of stores does with a place. */
export interface StoreListHost {
  isDelivery(): boolean;
  selectedDeliveryAddress(address: Address): void;
  /** Shows the text in the search bar. */
  updateToCurrentAddress(text: string): void;
  onSearch(event: { type: 'region'; keyword: string; lat: number; lng: number }): void;
}

/** In delivery a place becomes a saved address; in the other modes the stores around it are listed. */
export class StoreListPlaces extends PlaceLookup {
  private readonly directoryContext = inject(DirectoryContext);
  private readonly destroyRef = inject(DestroyRef);

  constructor(private readonly host: StoreListHost) {
    super((place) => (host.isDelivery() ? this.completeAddress(place) : this.searchAround(place)));
  }

  protected override hidesMapOnConfirm(): boolean {
    return !this.host.isDelivery();
  }

  private completeAddress(editedAddress: PinnedPlace): void {
    const options = { panelClass: 'custom-dialog-size', width: '440px', maxWidth: 'calc(100vw - 24px)' };
    this.dialogService
      .openComponent<AddressAnswer>(
        DeliveryAddNewAddressComponent,
        { editedAddress, isEditAddress: false },
        options,
      )
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((answer) => {
        const address =
          answer?.action === 'select'
            ? this.directoryContext.savedAddresses.find(({ id }) => id === answer.address.id)
            : answer?.address;
        if (!address) return;
        const { latitude, longitude } = address;
        if (latitude && longitude) this.moveTo({ latitude, longitude });
        this.host.selectedDeliveryAddress(address);
      });
  }

  private searchAround({ SubRegion = '', lat, lng }: PinnedPlace): void {
    this.host.updateToCurrentAddress(this.fullAddress ?? '');
    this.host.onSearch({ type: 'region', keyword: SubRegion, lat, lng });
    this.handleShowMap(false);
  }
}
