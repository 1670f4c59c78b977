import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  TemplateRef,
  ViewEncapsulation,
  afterRenderEffect,
  inject,
  input,
} from '@angular/core';
import Swiper from 'swiper';
import { Autoplay, Pagination } from 'swiper/modules';
import type { Ad } from '../../model/store/store-records';

/** Turns from one banner to the next. Loaded only where there is more than one. */
@Component({
  selector: 'app-banner-carousel',
  imports: [NgTemplateOutlet],
  changeDetection: ChangeDetectionStrategy.OnPush,
  encapsulation: ViewEncapsulation.None,
  host: { class: 'swiper' },
  template: `
    <div class="swiper-wrapper">
      @for (banner of banners(); track $index) {
        <div class="swiper-slide">
          <ng-container [ngTemplateOutlet]="slide()" [ngTemplateOutletContext]="{ $implicit: banner }" />
        </div>
      }
    </div>
    <div class="swiper-pagination"></div>
  `,
  styleUrl: './banner-carousel.component.css',
})
export class BannerCarouselComponent {
  readonly banners = input.required<readonly Ad[]>();
  readonly slide = input.required<TemplateRef<{ $implicit: Ad }>>();
  /** Milliseconds that each banner stays. */
  readonly delay = input(2500);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const calm = window.matchMedia('(prefers-reduced-motion: reduce)').matches;
    afterRenderEffect((onCleanup) => {
      this.banners();
      const swiper = new Swiper(host, {
        modules: [Autoplay, Pagination],
        centeredSlides: true,
        loop: true,
        autoplay: !calm && { delay: this.delay(), disableOnInteraction: false },
        pagination: { el: '.swiper-pagination', clickable: true },
      });
      onCleanup(() => swiper.destroy());
    });
  }
}
