import { Location } from '@angular/common';
import { DestroyRef, inject } from '@angular/core';
import { ActivatedRoute, PRIMARY_OUTLET, Router } from '@angular/router';
import { DirectoryContext } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import { isPlainId } from '../../core/platform/outside-links';
import { isAux } from '../../core/routing/url-params';
import { DirectoryContextManager } from '../../directory/directory-context-manager';
import { Data } from '../../model/data';
import { Store } from '../../model/store/store';
import type { LinkPlace } from '../crm/link-place';
import { LinkStore } from '../home/link-store';

type Id = number | string;

/** Finds the store that the home stands for, the link's or the one chosen before, and makes it known to the directory. */
export class StoreStep {
  private readonly context = inject(MemberContext);
  private readonly directory = inject(DirectoryContext);
  private readonly manager = inject(DirectoryContextManager);
  private readonly linkStore = new LinkStore();
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);

  constructor(private readonly place: LinkPlace) {}

  fetchStoreObjectByStoreId(): void {
    const { storeId } = this.place;
    if (!storeId) return this.begin();
    this.linkStore.isOwn(storeId).subscribe((isOwn) => {
      if (!isOwn) this.place.storeId = undefined;
      this.begin();
    });
  }

  private begin(): void {
    const { directory } = this;
    const { mode, spot, storeId } = this.place;
    if (!directory.state)
      directory.restoreFromStorage(mode, spot, storeId, this.context.brand?.id, () => this.resetState());
    const id = directory.lastChoice?.storeId || storeId;
    if (!isPlainId(id) || !this.standFor(id)) return;
    this.fetchStore(id, (_, record) => {
      this.mergeIntoAddress(id);
      this.manager.setSelectedStore(record);
    });
  }

  private resetState(): void {
    const { lastChoice } = this.directory;
    const id = this.place.storeId ?? lastChoice?.storeId;
    const mode = this.place.mode ?? lastChoice?.mode ?? null;
    if (!isPlainId(id) || !this.standFor(id)) return;
    this.mergeIntoAddress(id);
    this.fetchStore(id, (store, record) => {
      this.manager.setSelectedStore(record);
      // A directory that has opened meanwhile is the guest's to edit.
      if (!this.isInView()) return;
      this.manager.setSelectedStoreId(store);
      this.manager.setSelectedMode(mode);
    });
  }

  /** The buttons lead to the store that the home names. False when the link is that of a table in another one. */
  private standFor(id: Id): boolean {
    const { place } = this;
    if (place.spot && String(place.storeId ?? id) !== String(id)) return false;
    place.storeId = id;
    return true;
  }

  private fetchStore(id: Id, take: (store: Store, record: object) => void): void {
    this.linkStore.get(id).subscribe((record) => {
      if (!record || this.hasChosenAnother(id)) return;
      // The order button goes by its modes, as soon as its name shows.
      const store = Data.toData(Store, { ...record });
      this.context.store = store;
      take(store, record);
    });
  }

  private hasChosenAnother(id: Id): boolean {
    const { lastChoice, tempState } = this.directory;
    const chosen = [lastChoice?.storeId, !this.isInView() && tempState.storeId];
    return chosen.some((other) => other && String(other) !== String(id));
  }

  /** In place of the history entry, whose state counts the open modals. */
  private mergeIntoAddress(storeId: Id): void {
    if (!this.isInView() || this.route.snapshot.queryParams['storeId'] === String(storeId)) return;
    void this.router.navigate([], {
      queryParams: { storeId },
      queryParamsHandling: 'merge',
      preserveFragment: true,
      replaceUrl: true,
      state: this.location.getState() as Record<string, unknown>,
    });
  }

  private isInView(): boolean {
    if (this.destroyRef.destroyed || this.router.currentNavigation()) return false;
    const isModal = this.route.pathFromRoot.some(({ outlet }) => outlet !== PRIMARY_OUTLET);
    return isModal || !isAux(this.router.url);
  }
}
