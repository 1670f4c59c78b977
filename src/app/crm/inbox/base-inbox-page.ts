import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Subscription } from 'rxjs';
import { isSessionRefused } from '../../core/http/request-builder';
import { InboxService } from '../../ui/services/inbox.service';
import { BaseCrmPage } from '../shell/base-crm-page';
import type { InboxEntry } from './inbox-entry';

const AFTER_LEAVING = 300;

/** What the list and the page of one entry share. */
@Directive()
export abstract class BaseInboxPage extends BaseCrmPage {
  protected readonly inboxService = inject(InboxService);
  protected readonly destroyRef = inject(DestroyRef);
  protected isBodyLoading = false;
  /** After a failure on a page that could not be left. */
  protected askAgain?: () => void;

  private bodyRequest?: Subscription;

  protected titleOf({ title, type }: InboxEntry): string {
    return title || (type === 'order' ? this.t.instant('crm.inbox.inbox-page.order-status-change') : '');
  }

  /** Only the entry asked for last is answered. A failure leaves the page, but not the app: the alert would go with it. */
  protected fetchEntry(type: string, id: number | string, done: (entry: InboxEntry) => void): void {
    this.dropEntryRequest();
    const url = this.inboxService.getMessageDetailURL(type, id);
    if (!url) return;
    this.isBodyLoading = true;
    this.bodyRequest = this.dataService
      .get<InboxEntry | null>(url)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (entry) => {
          this.isBodyLoading = false;
          done(entry ?? {});
        },
        error: (error: unknown) => {
          this.isBodyLoading = false;
          const { coreRoutingService: routing } = this;
          // In this order: a step in the history closes every alert. Whoever has to sign in anew goes on here.
          if (!isSessionRefused(error) && (routing.isAux() || routing.hasPageBehind)) this.back();
          else this.askAgain = () => this.fetchEntry(type, id, done);
          routing.afterStep(AFTER_LEAVING, () => this.showError(error));
        },
      });
  }

  protected dropEntryRequest(): void {
    this.bodyRequest?.unsubscribe();
    this.isBodyLoading = false;
    this.askAgain = undefined;
  }
}
