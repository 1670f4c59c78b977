import { Component } from '@angular/core';
import { BasePage } from '../../ui/bases/base-page';
import { AppSwiperComponent } from '../../ui/widgets/lists/app-swiper.component';

@Component({
  selector: 'app-swiper-page',
  imports: [AppSwiperComponent],
  template: `
    <main class="test-sheet">
      <h1>SWIPER DEMO</h1>
      <app-swiper class="w-full" [contents]="contents">
        <ng-template let-content="content">
          <div class="grid size-40 place-items-center bg-primary-100 p-2">{{ content.name }}</div>
        </ng-template>
      </app-swiper>
    </main>
  `,
})
export class SwiperPageComponent extends BasePage {
  readonly contents = this.context.ads ?? [];
}
