/*
 * Shows one notice or message on a page of its own. The route's `type` and `msgId` say which one,
 * and the router state may hand over an entry that the list already had. `open` runs through
 * `forEachMember` and again when the route's parameters change. It puts the handed entry on
 * screen, fetches an entry that has no body through the base class, and marks a notice or message
 * as seen. Both ways end in `show`, which sets the three fields that the template reads.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { skip } from 'rxjs';
import { ownerIdOf } from '../../model/member/member';
import { dateText } from '../../ui/formatters/date-text';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../ui/widgets/screen-parts';
import { forEachMember } from '../shell/member-arrival';
import { BaseInboxPage } from './base-inbox-page';
import type { InboxEntry } from './inbox-entry';
import { LoadingBarsComponent } from './loading-bars.component';

/**
 * Both are optional, since a page that is reached by its address has no such state. The list page
 * writes it in `onItemClick`.
 */
interface HandedEntry {
  inboxItem?: InboxEntry;
  /** The member to whom a message was written. */
  ownerId?: string;
}

/** One notice or message. It has the list's element name, by which brands style both. */
@Component({
  selector: 'app-inbox-page',
  imports: [AppNavBarComponent, LoadingBarsComponent, SafeHtmlPipe, screenParts],
  host: { class: 'ui-page bg-page', '[attr.data-page]': '"entry"' },
  template: `
    @let hasImage = !!entry.images?.['default'];
    @let inbox = 'crm.inbox.inbox-page.inbox' | translate;
    <app-nav-bar [title]="inbox" [back]="canBack()" noService [logo]="false">
      <span left class="truncate px-2 text-lg font-semibold">{{ inbox }}</span>
    </app-nav-bar>
    <div class="content ui-body p-edge" tabindex="0" [class.no-img]="!hasImage">
      @if (hasImage) {
        <div class="inbox-img mx-auto mb-2 max-w-96 overflow-hidden rounded-lg">
          <app-img [content]="entry" [pw]="1080" [locale]="context.userLang" />
        </div>
      }
      <article class="inbox-content-container ui-card mx-auto max-w-panel" [attr.aria-busy]="isBodyLoading">
        <div class="inbox-card-head flex items-baseline justify-between gap-4">
          @if (titleOf(entry); as title) {
            <h1 class="min-w-0 text-lg font-semibold">{{ title }}</h1>
          }
          <span class="timer flex-none text-xs text-ink-soft">{{ date }}</span>
        </div>
        @if (entry.subtitle) {
          <p class="subtitle mt-2 font-medium">{{ entry.subtitle }}</p>
        }
        @if (isBodyLoading) {
          <app-loading-bars class="mt-4" [count]="8" />
        }
        @if (askAgain; as retry) {
          <app-state
            kind="failed"
            [title]="'crm.inbox.inbox-page.load-failed' | translate"
            (retried)="retry()"
          />
        }
        @if (body) {
          <div class="inbox-content prose mt-4 max-w-none" [innerHTML]="body | safeHtml"></div>
        }
        @if (entry.type === 'order') {
          <button
            type="button"
            class="ui-btn ui-btn-primary mt-6 w-full"
            (throttleClick)="orderDetailClicked()"
          >
            {{ 'crm.inbox.inbox-page.check-order' | translate }}
          </button>
        }
      </article>
    </div>
  `,
})
export default class InboxDetailPageComponent extends BaseInboxPage {
  /**
   * Starts as an empty record, not undefined, so that the template can read its fields before an
   * answer has come.
   */
  protected entry: InboxEntry = {};
  protected date = '';
  protected body = '';

  private readonly activated = inject(ActivatedRoute);

  /**
   * `params` gives its present value to each new subscriber. `skip(1)` drops that one, because
   * `forEachMember` covers the first opening and the entry would be fetched twice.
   */
  constructor() {
    super();
    forEachMember(0, () => this.open());
    // A tap on another push message keeps this page.
    this.activated.params.pipe(skip(1), takeUntilDestroyed()).subscribe(() => this.open());
  }

  /**
   * In the app this leads to the brand's reorder page. Elsewhere the order history waits until the
   * modals have closed, as its call is handed over as `actionAfterClosed`.
   */
  protected orderDetailClicked(): void {
    const { brandId } = this.context;
    const routing = this.coreRoutingService;
    if (this.platformService.isApp())
      routing.navigate(`/app/reorder/brand/${brandId}`, { queryParams: { back: null } });
    else routing.navigateCloseAllModal({ actionAfterClosed: () => routing.orderHistoryClicked({ brandId }) });
  }

  private open(): void {
    const { type, msgId } = this.activated.snapshot.params;
    const { inboxItem, ownerId } = (this.routerLoc.getState() ?? {}) as HandedEntry;
    // The browser's history outlives a log-out, and a step back leads here again.
    const isTheirs = type === 'notice' || ownerId === ownerIdOf(this.context.member);
    // A message handed over for another owner is dropped here: the page shows an empty entry, and
    // as that has no body, the message is asked for anew below.
    this.show((isTheirs && inboxItem) || {});
    this.dropEntryRequest();
    // Their session has ended, and the login opens.
    if (type !== 'notice' && this.context.isGuest()) return;
    // The answer replaces the whole entry and is not merged with the handed one. A handed entry
    // that has its body needs no request.
    if (!this.entry.body) this.fetchEntry(type, msgId, (entry) => this.show(entry));
    // `type` comes from the address and may be any word, but only these two name a tab, so others
    // must not reach `selectedTab`.
    if (type !== 'notice' && type !== 'message') return;
    this.inboxService.seenMessage(msgId, type);
    this.inboxService.selectedTab = type;
  }

  /**
   * Entry, date and body change together here, so that none is left over from the entry before.
   * The first moment that is set gives the date: with `create` 5 and `delivery` 9 it is 5. Without
   * any, `dateText` gets NaN.
   */
  private show(entry: InboxEntry): void {
    this.entry = entry;
    this.date = dateText(
      entry.start || entry.create || entry.delivery || NaN,
      'mediumDate',
      this.context.userLang,
    );
    this.body = this.inboxService.genNewBody(entry.body);
  }
}
