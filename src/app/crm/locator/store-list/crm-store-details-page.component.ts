import { Component, DestroyRef, type OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import type { Store } from '../../../model/store/store';
import { AppCustomSocialButtonComponent } from '../../../ui/widgets/controls/app-custom-social-button.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import type { StoreListLook } from './store-list.routes';
import { storeTitle, weekSchedule } from './store-texts';

type DetailedStore = Store & { extra?: { customReservationPolicy?: string; customMenuUrl?: string } };

/** Where a store is, and when it is open. */
@Component({
  selector: 'app-store-details-page',
  imports: [AppCustomSocialButtonComponent, screenParts],
  host: { class: 'ui-page bg-surface' },
  templateUrl: './crm-store-details-page.component.html',
  styles: `
    img {
      animation: appear 200ms 700ms backwards;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export default class CrmStoreDetailsPageComponent extends BaseCrmPage implements OnInit {
  protected readonly details = signal<DetailedStore | undefined>(undefined);
  protected readonly isLoading = signal(false);
  protected readonly schedule = computed(() => weekSchedule(this.details()));
  protected readonly closed = computed(() => {
    const store = this.details();
    return !!store && !this.storeService.isOpen(store);
  });

  protected readonly extras = computed(() => {
    const { extra, images } = (this.look.storeExtras && this.details()) || {};
    const title = `  ${this.t.instant('app.news-page.menu')}  `;
    return {
      logo: images?.['logo']?.url,
      policy: extra?.customReservationPolicy,
      buttons: extra?.customMenuUrl ? [{ title, url: extra.customMenuUrl }] : [],
    };
  });

  private readonly look: StoreListLook = this.route.data['storeListLook'] ?? {};
  private readonly destroyRef = inject(DestroyRef);
  /** As it goes into addresses. */
  private readonly storeId = encodeURIComponent(this.route.params['storeId'] ?? '');

  protected readonly mapUrl = `${this.configService.getApi()}/api/v1/asset/map.jpg?storeId=${this.storeId}&width=500&height=500&zoom=17`;

  protected get title(): string {
    return storeTitle(this.details(), this.context.userLang);
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { store } = (this.routerLoc.getState() ?? {}) as { store?: DetailedStore };
    if (store) this.details.set(store);
    else if (this.storeId) this.load();
    else this.back();
  }

  protected load(): void {
    this.isLoading.set(true);
    this.dataService
      .get<DetailedStore | undefined>(`/api/v1/store/store/${this.storeId}.json`)
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.isLoading.set(false)),
      )
      .subscribe({
        next: (store) => this.details.set(store),
        error: (error: unknown) => console.warn('No details of the store', error),
      });
  }
}
