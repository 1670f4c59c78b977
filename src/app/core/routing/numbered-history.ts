import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';
import { withoutQuery } from './url-params';

/**
 * Numbers the entries that the app adds to the browser's history, from 0 where a link has led into it. The length of the history
 * can't tell what lies behind a page: it also counts what lies ahead, and a bank's page.
 */
@Injectable({ providedIn: 'root' })
export class NumberedHistory extends PathLocationStrategy {
  /** Where the page in view was opened. */
  arrived = -1;
  /** The first page isn't there yet. */
  isOpening = false;

  arrive(): void {
    this.arrived = this.place;
    this.isOpening = false;
  }

  /** Of the entry in view. A reload keeps it; what others have added lies above the last. */
  get place(): number {
    return (this.getState() as { place?: number } | null)?.place ?? this.arrived + 1;
  }

  override pushState(state: object | null, title: string, url: string, query: string): void {
    // No way back leads to a first page that was refused, or to the bare address.
    if (this.isOpening) this.replaceState(state, title, url, query);
    else super.pushState({ ...state, place: this.place + 1 }, title, url, query);
  }

  override replaceState(state: object | null, title: string, url: string, query: string): void {
    super.replaceState({ ...this.modalAt(url), ...state, place: this.place }, title, url, query);
  }

  /** Who changes only the query below an open modal doesn't know of it: it would close without its answer. */
  private modalAt(url: string): object | undefined {
    const [now, next] = [this.path(), this.prepareExternalUrl(url)];
    // At the same address another page takes its place, as after a login.
    if (next === now || withoutQuery(next) !== withoutQuery(now)) return undefined;
    const { auxDepth, auxId } = (this.getState() ?? {}) as { auxDepth?: number; auxId?: number };
    return auxDepth ? { auxDepth, auxId } : undefined;
  }
}
