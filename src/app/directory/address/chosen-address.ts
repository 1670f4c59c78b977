import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DirectoryContext } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import type { Address } from '../../model/member/member-records';
import { DirectoryService } from '../directory.service';
import { SavedAddresses, isSamePlace } from './saved-addresses';

/** The backend knows an address only with whoever has saved it: a guest who signs in takes the chosen one along. */
@Injectable({ providedIn: 'root' })
export class ChosenAddress {
  private readonly memberContext = inject(MemberContext);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryService = inject(DirectoryService);
  private readonly saved = inject(SavedAddresses);
  private claiming?: Promise<void>;

  constructor() {
    this.memberContext.listen('member').subscribe(() => void this.claim());
  }

  /** The member who orders has yet to get it. */
  get isUnclaimed(): boolean {
    return !!this.findUnclaimed();
  }

  /** Done when it is one of the member's own. Where that fails it is let go, and the cart asks for another. */
  claim(): Promise<void> {
    if (!this.isUnclaimed) return Promise.resolve();
    return (this.claiming ??= this.replace().finally(() => (this.claiming = undefined)));
  }

  private async replace(): Promise<void> {
    // The sign-in that is being told has to be complete.
    await Promise.resolve();
    const { turn } = this.memberContext;
    const address = this.findUnclaimed();
    if (!address) return;
    const own = await this.findOrSave(address).catch((error: unknown) => {
      console.warn('The chosen address could not be taken along', error);
      return null;
    });
    if (turn !== this.memberContext.turn) return;
    this.directoryContext.forgetAddress(address.id, own);
  }

  private async findOrSave(address: Address): Promise<Address | null> {
    const { id, ownerId, ...place } = address;
    const own = await firstValueFrom(this.directoryService.getSavedAddress(false));
    const known = own.find((other) => other.id === id) ?? own.find((other) => isSamePlace(other, place));
    // What another member has saved stays theirs.
    return known ?? (ownerId ? null : this.saved.save(place));
  }

  private findUnclaimed(): Address | undefined {
    const { member } = this.memberContext;
    if (this.memberContext.isGuest()) return undefined;
    const address = this.directoryContext.state?.deliveryAddress;
    return address?.id && address.ownerId !== `${member?.id}` ? address : undefined;
  }
}
