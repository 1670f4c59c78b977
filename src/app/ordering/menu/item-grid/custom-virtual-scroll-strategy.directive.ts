import { VIRTUAL_SCROLL_STRATEGY } from '@angular/cdk/scrolling';
import { Directive, Injector, OnChanges, afterNextRender, forwardRef, inject, input } from '@angular/core';
import { CustomVirtualScrollStrategy } from './custom-virtual-scroll-strategy';

/** Gives the virtual-scroll viewport that it stands on sections of known heights. */
@Directive({
  selector: '[customVirtualScrollStrategy]',
  providers: [
    {
      provide: VIRTUAL_SCROLL_STRATEGY,
      useFactory: (directive: CustomVirtualScrollStrategyDirective) => directive.strategy,
      deps: [forwardRef(() => CustomVirtualScrollStrategyDirective)],
    },
  ],
})
export class CustomVirtualScrollStrategyDirective implements OnChanges {
  readonly itemHeights = input<readonly number[]>([]);
  readonly headerHeight = input(0);

  readonly strategy = new CustomVirtualScrollStrategy();

  private readonly injector = inject(Injector);

  ngOnChanges(): void {
    const { strategy } = this;
    const growth = this.headerHeight() - strategy.headerHeight;
    strategy.headerHeight = this.headerHeight();
    strategy.updateItemHeights(this.itemHeights());
    if (growth) afterNextRender(() => strategy.followHeader(growth), { injector: this.injector });
  }
}
