import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { testSettings } from '../test-settings';

export const FACETS = ['published', 'feature', 'modes', 'country'] as const;

export type Facet = (typeof FACETS)[number];

export interface SearchQuery {
  text: string;
  /** A hit has one of the values of each facet. */
  refinements: Partial<Record<Facet, string[]>>;
  /** From 1. */
  page: number;
}

export interface SearchResult {
  hits: {
    id: number;
    name: string;
    image?: string;
    snippet?: string;
    countryCode?: string;
    feature?: string[];
  }[];
  counts: Partial<Record<Facet, Record<string, number>>>;
  totalPages: number;
}

/** The search service has a key of its own, and never sees the session. */
@Injectable({ providedIn: 'root' })
export class SearchClient {
  private readonly http = inject(HttpClient);

  search(query: SearchQuery): Observable<SearchResult> {
    const { server, key } = testSettings.search;
    const settings = {
      index: 'brand',
      hitsPerPage: 12,
      finitePagination: true,
      snippetEllipsis: '...',
      attributesToSnippet: ['description:50'],
      filter: 'published=true',
      facets: FACETS,
    };
    return this.http
      .post<{ results: SearchResult[] }>(
        `${server}/multi-search`,
        { queries: [{ ...settings, ...query }] },
        { headers: { Authorization: `Bearer ${key}` } },
      )
      .pipe(map(({ results }) => results[0]));
  }
}
