import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import { LocaleStringPipe } from '../../ui/formatters/locale-string.pipe';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { BaseCrmPage } from '../shell/base-crm-page';
import { ARTICLES_URL, type InfoRecord, listsStore, withTrigger } from './info-records';
import { SettingsAgreementComponent } from './settings-agreement.component';

/** About us, the terms of the app, or the privacy statement. */
@Component({
  selector: 'app-settings-info',
  imports: [AppNavBarComponent, LocaleStringPipe, SettingsAgreementComponent],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let title = item | i18n: coreContext.userLang : 'title';
    <app-nav-bar [title]="title" [back]="canBack()" />
    @if (item) {
      <div class="ui-body" tabindex="0">
        <article class="mx-auto max-w-panel p-4">
          @if (title) {
            <h1 class="mb-3 text-xl font-semibold">{{ title }}</h1>
          }
          <app-agreement [item]="item" />
        </article>
      </div>
    }
  `,
})
export default class SettingsInfoComponent extends BaseCrmPage implements OnInit {
  protected item?: InfoRecord;

  private readonly destroyRef = inject(DestroyRef);

  override ngOnInit(): void {
    super.ngOnInit();
    const item: unknown = this.navParams.get('item');
    // A text comes from the address: anybody's link could speak in the brand's name.
    if (item && typeof item === 'object' && !Array.isArray(item)) this.item = item;
    else this.fetchItem(this.navParams.get('type'), this.navParams.get('trigger'));
  }

  private fetchItem(type: unknown, trigger: string): void {
    if (type === 'agreement') {
      const storeId = this.navParams.get('storeId');
      this.item = withTrigger(this.coreContext.agreements, trigger).find(
        (agreement) => !agreement.storeIds?.length || listsStore(agreement, storeId),
      );
    } else if (type === 'article') {
      this.superloading(true);
      this.dataService
        .get<InfoRecord[] | null>(ARTICLES_URL, { brandId: this.context.brandId })
        .pipe(
          takeUntilDestroyed(this.destroyRef),
          finalize(() => this.superloading(false)),
        )
        .subscribe({
          next: (articles) => (this.item = withTrigger(articles, trigger)[0]),
          error: (error: unknown) => console.warn('No articles', error),
        });
    }
  }
}
