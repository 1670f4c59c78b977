import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { AppContext } from '../../core/context/app-context';
import type { Store } from '../../model/store/store';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DirectoryContextManager } from '../directory-context-manager';
import { DirectoryService } from '../directory.service';
import { LastVisitedStoreContext } from '../last-visited-store-context';
import { OpenMenu } from '../open-menu';

/** The short way back to the store of last time, above a list of stores. */
@Component({
  selector: 'app-last-visited-stores',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block empty:hidden' },
  template: `
    @for (entry of entries(); track entry.store.id) {
      <section class="ui-card flex items-center gap-3 py-3">
        <div class="min-w-0 flex-1">
          <p class="flex items-center gap-1 text-xs text-ink-soft">
            <app-icon name="last-visit" [size]="18" />
            {{ 'directory.components.last-visited-stores.last-visited-store' | translate }}
          </p>
          <h2 class="text-base font-semibold">{{ entry.store | i18n: context.userLang }}</h2>
          <p class="ui-note">{{ entry.store.location | i18n: context.userLang : 'full' }}</p>
        </div>
        <button
          type="button"
          class="ui-btn ui-btn-secondary ui-btn-small flex-none"
          (throttleClick)="visitAgain(entry.store)"
        >
          {{ 'directory.components.last-visited-stores.visit-again' | translate }}
          <app-icon source="mat" name="arrow_forward" [size]="16" />
        </button>
      </section>
    }
  `,
})
export class LastVisitedStoresComponent {
  /** The mode of the list that it stands above. */
  readonly mode = input<string | null>();

  protected readonly context = inject(AppContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly directoryService = inject(DirectoryService);
  private readonly menu = new OpenMenu();
  private readonly visits = inject(LastVisitedStoreContext);

  private readonly isOn = this.visits.isShowLastVisitedStoreDirectory();
  private readonly visited = toSignal(
    this.visits.listen('lastVisitedStore').pipe(map(() => this.visits.lastVisitedStores)),
    { initialValue: [] },
  );
  protected readonly entries = computed(() =>
    this.visited().filter(({ store }) => this.isOn && store.modes?.includes(this.mode() ?? '')),
  );

  protected async visitAgain(store: Partial<Store>): Promise<void> {
    this.directoryContextManager.setSelectedMode(this.mode() ?? null);
    await this.directoryService.selectStore(store as Store, this.mode());
    await this.menu.open(false);
  }
}
