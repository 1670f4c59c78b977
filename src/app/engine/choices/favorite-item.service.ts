import { inject, Injectable } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { AppContext } from '../../core/context/app-context';
import { DataService } from '../../core/http/data.service';
import { isMember } from '../../model/member/member';

interface Bookmark {
  contentId?: number;
}

/** The member's favourite items of the brand. */
@Injectable({ providedIn: 'root' })
export class FavoriteItemService {
  readonly bookmarkUrl = '/api/v1/store/bookmark.json';
  /** Item ids, without repeats. */
  favoriteItems: number[] = [];

  private readonly appContext = inject(AppContext);
  private readonly dataService = inject(DataService);
  /** Whose items the list holds. */
  private owner?: number | string;

  /** Guests have none, and a member never sees those of another. */
  getBookmarks(): void {
    const owner = this.memberId();
    if (owner !== this.owner) this.favoriteItems = [];
    this.owner = owner;
    if (!owner) return;
    this.dataService.get<Bookmark[] | null>(this.bookmarkUrl, this.params()).subscribe({
      next: (bookmarks) => {
        if (owner === this.owner) bookmarks?.forEach(({ contentId }) => this.setFavoriteItem(contentId));
      },
      error: (error: unknown) => console.warn('The favourite items could not be loaded', error),
    });
  }

  setBookmarkItem(itemId: number): Observable<Bookmark | null> {
    return this.post({ contentId: itemId }, (contentId) => this.setFavoriteItem(contentId));
  }

  deleteBookmarkItem(itemId: number): Observable<Bookmark | null> {
    return this.post({ contentId: itemId, favorite: false }, (contentId) =>
      this.removeFavoriteItem(contentId),
    );
  }

  setFavoriteItem(itemId: number | undefined): void {
    if (itemId !== undefined && !this.favoriteItems.includes(itemId)) {
      this.favoriteItems.push(itemId);
    }
  }

  removeFavoriteItem(itemId: number | undefined): void {
    this.favoriteItems = this.favoriteItems.filter((id) => id !== itemId);
  }

  /** The list follows the backend's answer, not the request. */
  private post(
    extra: { contentId: number; favorite?: boolean },
    apply: (contentId: number | undefined) => void,
  ): Observable<Bookmark | null> {
    const owner = this.memberId();
    return this.dataService
      .postWithParams<Bookmark | null>(this.bookmarkUrl, { ...this.params(), ...extra })
      .pipe(
        tap((bookmark) => {
          if (owner === this.memberId()) apply(bookmark?.contentId);
        }),
      );
  }

  private memberId(): number | string | undefined {
    const { member } = this.appContext;
    return isMember(member) ? (member.id ?? member.sessionId) : undefined;
  }

  private params() {
    const { brandId, groupId } = this.appContext;
    return { brandId, groupId, type: 'Item', locale: 'en' };
  }
}
