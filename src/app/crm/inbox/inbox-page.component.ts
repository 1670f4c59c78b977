/*
 * Lists the brand's notices and the member's messages in tabs and opens an entry beside them or on
 * its own page. `loadLists` starts anew for each run of `forEachMember`: it takes what the member
 * context holds already, or fetches it and stores it there. Both ways end in `take`, which turns
 * entries into rows. The chosen tab lives in `inboxService`, which the page of one entry writes
 * too.
 */
import { Component, ViewEncapsulation } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subscription } from 'rxjs';
import { ownerIdOf } from '../../model/member/member';
import { dateText } from '../../ui/formatters/date-text';
import { SafeHtmlPipe } from '../../ui/formatters/safe-html.pipe';
import type { MessageType } from '../../ui/services/inbox.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { Batches, ListEndComponent } from '../shell/batches';
import { BreakSentencePipe } from '../shell/break-sentence.pipe';
import { forEachMember } from '../shell/member-arrival';
import { SubPages } from '../shell/sub-pages';
import { TitleBarComponent } from '../shell/title-bar.component';
import { BaseInboxPage } from './base-inbox-page';
import type { InboxEntry } from './inbox-entry';
import { LoadingBarsComponent } from './loading-bars.component';

/**
 * An entry with what the list shows of it, worked out once in `take` and not at each drawing.
 */
interface Row {
  entry: InboxEntry;
  date: string;
  isSeen: boolean;
}

interface List {
  rows: Row[];
  /** As counted when the list came. */
  unseen: number;
  isLoading: boolean;
  hasFailed: boolean;
}

/**
 * A function and not a constant, because the lists are changed in place and two tabs must not
 * share one record.
 */
const emptyList = (): List => ({ rows: [], unseen: 0, isLoading: false, hasFailed: false });

/** The brand's notices and the member's messages. An entry opens beside them, on a phone as a page. */
@Component({
  selector: 'app-inbox-page',
  imports: [
    BreakSentencePipe,
    ListEndComponent,
    LoadingBarsComponent,
    SafeHtmlPipe,
    TitleBarComponent,
    screenParts,
  ],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'ui-page ui-panes bg-page' },
  templateUrl: './inbox-page.component.html',
  styleUrl: './inbox-page.component.css',
})
export default class InboxPageComponent extends BaseInboxPage {
  /**
   * The route's own options are spread last and win: a setting of false and a route's true give
   * true.
   */
  protected readonly options: { hideGlobalMessage: boolean } = {
    hideGlobalMessage: this.settingManager.get('crm.hideGlobalMessage', false),
    ...this.route.data['options'],
  };
  protected readonly tabs: MessageType[] = this.options.hideGlobalMessage
    ? ['message']
    : ['notice', 'message'];
  protected readonly labels = {
    notice: 'crm.inbox.inbox-page.global-notice',
    message: 'crm.inbox.inbox-page.member-messages',
  };
  /**
   * `loadLists` replaces the whole record, so take the list from here anew and don't keep it
   * across a change of member.
   */
  protected lists = { notice: emptyList(), message: emptyList() };
  protected readonly batches = new Batches(20);
  protected selected?: Row;
  protected body = '';

  private readonly subPages = new SubPages();
  /** The lists go out together and mostly fail together: one alert says it for both. */
  private readonly toldStatuses = new Set<number | undefined>();
  /**
   * Holds the list requests that are under way, so that a change of member can end them together.
   */
  private requests = new Subscription();

  constructor() {
    super();
    if (this.options.hideGlobalMessage) this.inboxService.selectedTab = 'message';
    forEachMember(0, () => this.loadLists());
  }

  /**
   * The batches start over only when the tab really changes. A tap on the present tab still closes
   * the open entry.
   */
  protected onTabClick(type: MessageType): void {
    if (type !== this.inboxService.selectedTab) this.batches.start();
    this.inboxService.selectedTab = type;
    this.closeEntry();
  }

  /**
   * Without the clearing, a second failure with the same status would raise no alert.
   */
  protected loadAgain(type: MessageType): void {
    this.toldStatuses.clear();
    if (type === 'message') this.fetchMessage();
    else this.fetchGuestNotice();
  }

  protected open(row: Row, type: MessageType): void {
    if (this.platformService.platformClasses === 'mobile') this.onItemClick(row.entry, type);
    else this.onInboxItemClick(row, type);
  }

  /**
   * The old requests must end first, or a late answer would put one member's messages into the
   * context and list of the next. A closed `Subscription` ends at once whatever is added to it,
   * hence the new one.
   */
  private loadLists(): void {
    this.requests.unsubscribe();
    this.requests = new Subscription();
    this.lists = { notice: emptyList(), message: emptyList() };
    this.closeEntry();
    this.toldStatuses.clear();
    const { privateMessages, publicNotices } = this.context;
    const isMember = this.context.isSignedIn() && this.context.isMember();
    // An empty array in the context can't be told from one that was never loaded, so it is fetched
    // again. Whoever is no signed-in member gets no messages at all.
    if (isMember && privateMessages.length) this.take('message', privateMessages as InboxEntry[]);
    else if (isMember) this.fetchMessage();

    if (this.options.hideGlobalMessage) return;
    if (isMember && publicNotices.length) this.take('notice', publicNotices as InboxEntry[]);
    else this.fetchGuestNotice();
  }

  /**
   * The owner goes along because the history keeps this state: the page of the entry compares it
   * with the member of that moment.
   */
  private onItemClick(inboxItem: InboxEntry, type: MessageType): void {
    const state = { inboxItem, ownerId: ownerIdOf(this.context.member) };
    this.subPages.open([type, String(inboxItem.id)], { queryParams: { back: true }, state });
  }

  /**
   * The old text is emptied before the request, so that it never stands under the new title.
   * `isSeen` is set on the row itself, while the list's `unseen` stays as counted.
   */
  private onInboxItemClick(row: Row, type: MessageType): void {
    const { id = '' } = row.entry;
    this.selected = row;
    this.body = '';
    row.isSeen = true;
    this.inboxService.seenMessage(id, type);
    this.fetchEntry(type, id, ({ body }) => (this.body = this.inboxService.genNewBody(body)));
  }

  /**
   * The request goes too, or its answer would still fill `body` after the entry has closed.
   */
  private closeEntry(): void {
    this.selected = undefined;
    this.dropEntryRequest();
  }

  private fetchMessage(): void {
    this.fetchList('message', (entries) => {
      this.context.privateMessages = entries;
      this.take('message', entries);
    });
  }

  private fetchGuestNotice(): void {
    this.fetchList('notice', (entries) => {
      this.context.publicNotices = entries;
      this.take('notice', entries);
    });
  }

  private fetchList(type: MessageType, done: (entries: InboxEntry[]) => void): void {
    const list = this.lists[type];
    list.isLoading = true;
    list.hasFailed = false;
    // `destroyRef` is passed by hand, since this also runs from clicks, outside an injection
    // context.
    const request = this.dataService
      .get<InboxEntry[] | null>(`/api/v1/crm/${type}.json`, { brandId: this.context.brandId })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (entries) => {
          list.isLoading = false;
          done(entries ?? []);
        },
        error: (error: { status?: number }) => {
          list.isLoading = false;
          // An ended session leaves a guest, who has no messages.
          list.hasFailed = error.status !== 401;
          // Two failures with 500 give one alert, a 500 and a 404 give two. The list is marked as
          // failed before this, so the second one shows it too.
          if (this.toldStatuses.has(error.status)) return;
          this.toldStatuses.add(error.status);
          this.showError(error);
        },
      });
    this.requests.add(request);
  }

  /**
   * Builds all rows anew. Of five entries of which two were seen, `unseen` becomes 3.
   */
  private take(type: MessageType, entries: InboxEntry[]): void {
    const list = this.lists[type];
    list.rows = entries.map((entry) => ({
      entry,
      date: dateText(entry.start || entry.create || NaN, 'mediumDate', this.context.userLang),
      isSeen: this.inboxService.isMessageSeen(entry.id ?? '', type),
    }));
    list.unseen = list.rows.filter(({ isSeen }) => !isSeen).length;
  }
}
