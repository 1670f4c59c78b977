import {
  Directive,
  ElementRef,
  Injector,
  NgZone,
  type OnChanges,
  type OnDestroy,
  type OnInit,
  afterNextRender,
  inject,
  input,
  output,
} from '@angular/core';
import { Observable, type Subscription } from 'rxjs';
import { followScrolling } from '../../../ui/behaviours/scroller';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { CustomVirtualScrollStrategy } from './custom-virtual-scroll-strategy';
import { ScrollViewport } from './scroll-viewport';

/** Makes its element a viewport over sections of known heights. The host draws as many of them as `viewport` says. */
@Directive({ selector: '[customVirtualScrollStrategy]', exportAs: 'virtualScroll' })
export class CustomVirtualScrollStrategyDirective implements OnChanges, OnInit, OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly itemHeights = input<readonly number[]>([]);
  readonly headerHeight = input(0);
  /** Index of the section that is now at the top. */
  readonly scrolledIndexChange = output<number>();

  private readonly frame = inject(AppContainerLayoutComponent, { optional: true });
  readonly viewport = new ScrollViewport(this.element, () => this.frame?.barsHeight() ?? 0);
  readonly strategy = new CustomVirtualScrollStrategy();
  readonly scrolled = new Observable<void>((scrolls) => followScrolling(this.element, () => scrolls.next()));

  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private scrolls?: Subscription;
  private readonly sizes = new ResizeObserver(() => this.viewport.staysPut());

  ngOnChanges(): void {
    const { strategy } = this;
    const goBack = strategy.keepPlace();
    strategy.headerHeight = this.headerHeight();
    strategy.updateItemHeights(this.itemHeights());
    afterNextRender(goBack, { injector: this.injector });
  }

  ngOnInit(): void {
    const { strategy, zone } = this;
    // The page must not change while it is being drawn.
    strategy.scrolledIndexChange.subscribe((index) => void Promise.resolve(index).then(this.tellIndex));
    strategy.attach(this.viewport);
    this.scrolls = zone.runOutsideAngular(() => this.scrolled.subscribe(() => strategy.onContentScrolled()));
    this.sizes.observe(this.element);
  }

  ngOnDestroy(): void {
    this.scrolls?.unsubscribe();
    this.sizes.disconnect();
    this.strategy.detach();
  }

  private readonly tellIndex = (index: number): void => {
    if (!this.scrolls?.closed) this.zone.run(() => this.scrolledIndexChange.emit(index));
  };
}
