import { DestroyRef, ElementRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Subscription, fromEvent, merge } from 'rxjs';
import { MemberContext } from '../../../core/context/member-context';
import { type RequestParams, isSessionRefused } from '../../../core/http/request-builder';
import { LoginEnd } from '../../../core/member/login-end';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import { wakeUps } from '../../../core/platform/wake-ups';
import type { Member } from '../../../model/member/member';
import { codesShown } from '../../../ui/widgets/qr/qr-sheet.component';

interface Viewer {
  page: HTMLElement;
  /** What it asks about the member. Nothing where it shows only what belongs to them, or hasn't asked yet. */
  query(): RequestParams | undefined;
  /** For what else may have changed. Without a member the facts are as old as before. */
  renewed?(member: Member | null): void;
}

/**
 * Brings the member up to date when points or coupons may have been used elsewhere: the phone wakes up, or the member's code was shown at
 * the counter. One request serves all pages in view. It tells no failure but the end of the login.
 */
@Injectable({ providedIn: 'root' })
export class MemberRenewal {
  private readonly context = inject(MemberContext);
  private readonly manager = inject(MemberContextManager);
  private readonly loginEnd = inject(LoginEnd);
  /** The page that was opened last comes first. */
  private viewers: Viewer[] = [];
  private request?: Subscription;

  constructor() {
    // A phone wakes up a moment before its network does.
    merge(wakeUps, fromEvent(window, 'online'), codesShown)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.renew());
  }

  add(viewer: Viewer): () => void {
    this.viewers = [viewer, ...this.viewers];
    return () => (this.viewers = this.viewers.filter((other) => other !== viewer));
  }

  private renew(): void {
    const inView = this.viewers.filter(({ page }) => page.isConnected);
    if (!inView.length || !this.context.isMember()) return;
    const tell = (member: Member | null) => inView.forEach((viewer) => viewer.renewed?.(member));
    const query = inView.map((viewer) => viewer.query()).find(Boolean);
    this.request?.unsubscribe();
    if (!query) return tell(null);
    this.request = this.manager.refreshMember(query).subscribe({
      next: tell,
      error: (error: unknown) => this.endRefused(error) || tell(null),
    });
  }

  /** Ends a session that the backend no longer knows, and the messages that the installed app gets for it. True when that is told. */
  endRefused(error: unknown): boolean {
    if (isSessionRefused(error)) void this.manager.nativeLogout();
    return this.loginEnd.tells(error);
  }
}

/** For components, and what they are made of. */
export function renewMember(query: Viewer['query'], renewed?: Viewer['renewed']): void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  inject(DestroyRef).onDestroy(inject(MemberRenewal).add({ page, query, renewed }));
}
