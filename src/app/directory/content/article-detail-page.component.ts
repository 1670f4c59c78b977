import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RoutingService } from '../../core/routing/routing.service';
import { SubBarComponent } from '../../ui/widgets/frame/sub-bar.component';
import { ArticleComponent } from './article.component';

/** What the brand wants guests to read, such as before they order. */
@Component({
  selector: 'app-article-detail-page',
  imports: [ArticleComponent, SubBarComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar [back]="false" />
    <div class="ui-body">
      <div class="mx-auto flex max-w-panel flex-col gap-8 px-4 pb-8">
        @for (article of articles; track $index) {
          <app-article [article]="article" />
        }
      </div>
    </div>
  `,
})
export default class ArticleDetailPageComponent {
  protected readonly articles = inject(RoutingService).getAuxInput<{ articles?: object[] }>()?.articles ?? [];
}
