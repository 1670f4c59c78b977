import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import type { Store } from '../../model/store/store';
import { screenParts } from '../../ui/widgets/screen-parts';
import { StoreCardComponent } from './store-card.component';
import { StorePictures } from './store-pictures';

/** Cards that are drawn at a time: an address can be served by every store of a chain. */
const BATCH = 20;

/** Stores as numbered cards, or the closest one with the others folded away. */
@Component({
  selector: 'app-store-list',
  imports: [StoreCardComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  templateUrl: './store-list.component.html',
})
export class StoreListComponent {
  readonly stores = input<readonly Store[] | null | undefined>([]);
  readonly mode = input<string | null>();
  readonly groupStyle = input(false);
  readonly storeSelectionOnly = input(false);

  readonly otherStoresExpanded = signal(false);

  protected readonly emptyPicture = inject(StorePictures).find('delivery-empty-store.svg');
  protected readonly closestStore = computed(() => this.stores()?.[0]);
  protected readonly otherStores = computed(() => this.stores()?.slice(1) ?? []);

  private readonly listed = computed(() => {
    if (!this.groupStyle()) return this.stores() ?? [];
    return this.otherStoresExpanded() ? this.otherStores() : [];
  });
  /** A further page keeps the first store; another result starts small again. */
  private readonly first = computed(() => this.listed()[0]);
  private readonly limit = linkedSignal({ source: this.first, computation: () => BATCH });
  protected readonly drawn = computed(() => this.listed().slice(0, this.limit()));
  protected readonly hasMore = computed(() => this.listed().length > this.limit());

  private readonly end = viewChild<ElementRef<HTMLElement>>('end');

  constructor() {
    effect((onCleanup) => {
      // Watched anew after each batch, in case it has stayed in view.
      const [end, limit] = [this.end()?.nativeElement, this.limit()];
      if (!end) return;
      const watcher = new IntersectionObserver((changes) => {
        if (changes.at(-1)?.isIntersecting) this.limit.set(limit + BATCH);
      });
      watcher.observe(end);
      onCleanup(() => watcher.disconnect());
    });
  }

  expandOtherStores(): void {
    this.otherStoresExpanded.update((isOpen) => !isOpen);
  }
}
