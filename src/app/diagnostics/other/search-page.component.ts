import { Component, inject } from '@angular/core';
import { MatFormField, MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { BasePage } from '../../ui/bases/base-page';
import { StateComponent } from '../../ui/widgets/status/state.component';
import { testSettings } from '../test-settings';
import { type Facet, SearchClient, type SearchQuery, type SearchResult } from './search-client';

@Component({
  selector: 'app-search-page',
  imports: [MatFormField, MatInput, StateComponent, TranslatePipe],
  templateUrl: './search-page.component.html',
})
export class SearchPageComponent extends BasePage {
  protected readonly serviceName = testSettings.search.name;
  protected readonly lists = [
    { caption: 'Published', id: 'published-list', facet: 'published' },
    { caption: 'Features', id: 'features-list', facet: 'feature' },
    { caption: 'Modes', id: 'modes-list', facet: 'modes' },
    { caption: 'Country', id: 'country-list', facet: 'country' },
  ] as const;
  protected query: SearchQuery = { text: '', refinements: {}, page: 1 };
  protected result?: SearchResult;
  protected pages: number[] = [];
  protected hasFailed = false;

  private readonly client = inject(SearchClient);
  private request?: Subscription;

  override ngOnInit(): void {
    super.ngOnInit();
    this.search({});
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.request?.unsubscribe();
  }

  /** Any other change starts at the first page again. */
  protected search(change: Partial<SearchQuery>): void {
    this.query = { ...this.query, page: 1, ...change };
    this.hasFailed = false;
    this.request?.unsubscribe();
    this.request = this.client.search(this.query).subscribe({
      next: (result) => {
        this.result = result;
        this.pages = Array.from({ length: result.totalPages }, (_, at) => at + 1);
      },
      error: () => (this.hasFailed = true),
    });
  }

  /** A chosen value stays in its list without hits, or it could not be taken back. */
  protected valuesOf(facet: Facet): string[] {
    return [...new Set([...Object.keys(this.result?.counts[facet] ?? {}), ...this.chosen(facet)])].sort();
  }

  protected chosen(facet: Facet): string[] {
    return this.query.refinements[facet] ?? [];
  }

  protected toggle(facet: Facet, value: string): void {
    const chosen = this.chosen(facet);
    const values = chosen.includes(value) ? chosen.filter((other) => other !== value) : [...chosen, value];
    this.search({ refinements: { ...this.query.refinements, [facet]: values } });
  }
}
