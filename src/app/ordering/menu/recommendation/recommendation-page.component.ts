import { Component, DestroyRef, OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OrderContext } from '../../../core/context/order-context';
import { RecommendationManager } from '../../../engine/store-entry/recommendation-manager';
import type { Recommendation } from '../../../model/store/store-records';
import { BasePage } from '../../../ui/bases/base-page';
import { AppContainerLayoutComponent } from '../../../ui/widgets/frame/app-container-layout.component';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';

/** How many items suit the guest's taste. */
@Component({
  selector: 'app-recommendation-page',
  imports: [AppContainerLayoutComponent, AppNavBarComponent],
  template: `
    <app-container-layout>
      <app-nav-bar nav [back]="true" [language]="true" />
      <section center class="p-8 text-center">
        <h1 class="text-xl font-semibold">GENERAL</h1>
        @if (general) {
          <p class="mt-2 text-ink-soft">{{ general.length }} Recommendations</p>
        }
      </section>
    </app-container-layout>
  `,
})
export default class RecommendationPageComponent extends BasePage implements OnInit {
  general?: Recommendation[];

  private readonly orderContext = inject(OrderContext);
  private readonly recommendationManager = inject(RecommendationManager);
  private readonly destroyRef = inject(DestroyRef);

  override ngOnInit(): void {
    this.getUserBehavior();
  }

  getUserBehavior(): void {
    this.orderContext
      .listen('behavior')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((behavior) => {
        if (behavior) this.makeRecommendations();
      });
  }

  makeRecommendations(): void {
    const { menu, behavior } = this.orderContext;
    this.general = this.recommendationManager.makeRecommendations(menu, this.context.member, behavior?.food);
  }
}
