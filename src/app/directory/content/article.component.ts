import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';

/** Title and body of an article, in the guest's language. */
@Component({
  selector: 'app-article',
  imports: [LocaleStringPipe, SafeHtmlPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @if (article() | i18n: context.userLang : 'title'; as title) {
      <h2 class="mb-4 text-xl font-semibold">{{ title }}</h2>
    }
    <div class="prose max-w-none" [innerHTML]="article() | i18n: context.userLang : 'body' | safeHtml"></div>
  `,
})
export class ArticleComponent {
  /** A record with `title` and `body`, each also per language. */
  readonly article = input.required<object>();

  protected readonly context = inject(AppContext);
}
