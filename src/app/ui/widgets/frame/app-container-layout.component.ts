import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  OnDestroy,
  Output,
  booleanAttribute,
  effect,
  inject,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { PlatformService } from '../../../core/platform/platform.service';
import { isInModal } from '../../../core/routing/in-modal';
import { followScrolling, scrollerOf } from '../../behaviours/scroller';
import { NavBarService } from '../../services/nav-bar.service';

/** Bars that have just been drawn still grow; and what follows them is drawn anew, so not while the page itself appears. */
const BEFORE_MEASURING = 500;

/**
 * The frame of most pages. A page hands over its pieces through the slot attributes of the template; the frame decides which of them
 * show, which scroll and which stay put.
 */
@Component({
  selector: 'app-container-layout',
  host: { '[class]': '"ml-" + layout + " sl-" + subLayout', '[class.in-modal]': 'isModal' },
  templateUrl: './app-container-layout.component.html',
  styleUrl: './app-container-layout.component.scss',
})
export class AppContainerLayoutComponent implements OnDestroy {
  @Input({ transform: booleanAttribute }) loading = false;
  /** The page has nothing to show, for example no service. */
  @Input({ transform: booleanAttribute }) empty = false;
  /** A panel covers the columns. */
  @Input({ transform: booleanAttribute }) over = false;
  @Input({ transform: booleanAttribute }) showNav = true;
  /** The right column is not the cart that the bar's button opens and closes. */
  @Input({ transform: booleanAttribute }) keepRight = false;
  /** On a phone "default" fills its parent and scrolls inside; in "sticky" the document scrolls, as on a computer. */
  @Input() layout: 'default' | 'sticky' = 'default';
  @Input() subLayout: 'default' | 'order-default' | 'order-sidecat' | 'order-kiosk' = 'default';
  /** Where the side columns stick, in pixels; else below the navigation area. */
  @Input() stickyTop?: number;

  /** Every scrolling of the centre column, also with the document. */
  @Output() readonly scrollOnCenter = new EventEmitter<Event>();

  /** Measured heights, which hosts read. They follow the bars for as long as the page lives. */
  navHeight = 64;
  headerHeight = 0;

  protected readonly navBarService = inject(NavBarService);
  protected readonly platformService = inject(PlatformService);

  /** A page in a modal is no landmark of its own. */
  protected readonly isModal: boolean;

  private readonly zone = inject(NgZone);
  private readonly nav = viewChild<ElementRef<HTMLElement>>('nav');
  private readonly header = viewChild<ElementRef<HTMLElement>>('header');
  private readonly center = viewChild<ElementRef<HTMLElement>>('center');
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    const route = inject(ActivatedRoute);
    this.isModal = isInModal(route);
    if (route.snapshot.data['navbar'] === false) {
      console.debug('route config hide nav');
      this.showNav = false;
    }
    effect((onCleanup) => {
      const bars = [this.nav(), this.header()].flatMap((bar) => (bar ? [bar.nativeElement] : []));
      const observer = this.zone.runOutsideAngular(() => new ResizeObserver(() => this.measureSoon()));
      for (const bar of bars) observer.observe(bar);
      onCleanup(() => observer.disconnect());
    });
    effect((onCleanup) => {
      const center = this.center()?.nativeElement;
      if (!center) return;
      const tell = (event: Event) => {
        if (this.scrollOnCenter.observed) this.zone.run(() => this.scrollOnCenter.emit(event));
      };
      onCleanup(this.zone.runOutsideAngular(() => followScrolling(center, tell)));
    });
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  scrollCenterToTop(): void {
    const center = this.center()?.nativeElement;
    if (center) scrollerOf(center).scrollTop = 0;
  }

  /** Down to where the window is covered by the bars that stay in view, and by a status bar above them. */
  barsHeight(): number {
    return this.nav()?.nativeElement.getBoundingClientRect().bottom ?? 0;
  }

  private measureSoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.measure(), BEFORE_MEASURING);
  }

  private measure(): void {
    const navHeight = this.nav()?.nativeElement.offsetHeight ?? 0;
    const headerHeight = this.header()?.nativeElement.offsetHeight ?? 0;
    if (navHeight > 10 && navHeight !== this.navHeight) this.zone.run(() => (this.navHeight = navHeight));
    if (headerHeight > 10 && headerHeight !== this.headerHeight)
      this.zone.run(() => (this.headerHeight = headerHeight));
  }
}
