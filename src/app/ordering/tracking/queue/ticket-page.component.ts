import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type Observable,
  type Subscription,
  catchError,
  exhaustMap,
  filter,
  finalize,
  interval,
  map,
  merge,
  switchMap,
} from 'rxjs';
import { wakeUps } from '../../../core/platform/wake-ups';
import { BasePage } from '../../../ui/bases/base-page';
import { AppNavBarComponent } from '../../../ui/widgets/nav-bar/app-nav-bar.component';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { withQuery } from '../order-links';
import { type Ticket, TicketService, heldTicket } from './ticket.service';

/** As often as an order is asked for. */
const POLL = 10_000;

/** Takes, shows and cancels a queue ticket. */
@Component({
  selector: 'app-ticket-page',
  imports: [AppNavBarComponent, screenParts],
  host: { class: 'ui-page bg-page' },
  templateUrl: './ticket-page.component.html',
})
export class TicketPageComponent extends BasePage implements OnInit {
  protected state: 'loading' | 'ready' | 'unknown' | 'failed' = 'loading';
  protected ticket?: Ticket | null;
  protected storeId?: string;
  protected isBusy = false;
  protected readonly homeUrl = withQuery(...this.routingService.getHome(this.router.url));

  private readonly destroyRef = inject(DestroyRef);
  private readonly ticketService = inject(TicketService);
  private ticketId?: string;
  private request?: Subscription;

  override ngOnInit(): void {
    super.ngOnInit();
    this.route.params.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(({ storeId, ticketId }) => {
      this.storeId = storeId;
      this.ticketId = ticketId;
      this.load();
    });
    // The number may be called while the guest looks at it, or while the phone is locked.
    merge(wakeUps, interval(POLL).pipe(filter(() => !document.hidden)))
      .pipe(
        filter(() => this.isWaiting() && !this.isBusy),
        exhaustMap(() => this.ticketService.getTicket(this.ticket!.id).pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((ticket) => {
        if (ticket?.id === this.ticket?.id && this.isWaiting() && !this.isBusy) this.ticket = ticket;
      });
  }

  protected load(): void {
    const { storeId = '', ticketId, ticketService } = this;
    this.request?.unsubscribe();
    this.state = 'loading';
    const found: Observable<Ticket | null | undefined> = ticketId
      ? ticketService.getTicket(ticketId)
      : ticketService.listTicket(storeId).pipe(map(heldTicket));
    this.request = found.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
      next: (ticket) => {
        this.ticket = ticket;
        this.state = ticketId && !ticket ? 'unknown' : 'ready';
      },
      error: ({ status }: { status?: number }) =>
        (this.state = status === 403 || status === 404 ? 'unknown' : 'failed'),
    });
  }

  protected take(storeId: string): void {
    this.send(this.ticketService.createTicket({ storeId }), (ticket) => {
      this.ticket = ticket;
      // The address still names the cancelled one.
      if (this.ticketId)
        this.routingService.navigate(`/queue/store/${storeId}/ticket/${ticket.id}`, { replaceUrl: true });
    });
  }

  protected cancel(ticket: Ticket): void {
    if (this.isBusy) return;
    const cancelled = this.dialogService
      .showConfirm('', 'queue.cancel-question', {
        cancelText: 'queue.keep',
        okText: 'buttons.yes',
      })
      .pipe(
        filter((answer) => answer === 'confirm'),
        switchMap(() => this.ticketService.cancelTicket(ticket.id)),
      );
    this.send(cancelled, (answer) => (this.ticket = answer ?? { ...ticket, status: 'cancelled' }));
  }

  /** A number that was called keeps nobody from taking the next one. */
  protected isWaiting(): boolean {
    return !!this.ticket && [undefined, '', 'waiting'].includes(this.ticket.status);
  }

  /** The backend's own word where there is no text for it. */
  protected statusText(status: string): string {
    const key = `queue.status.${status}`;
    const text = this.t.instant(key) as string;
    return text === key ? status : text;
  }

  private send<T>(request: Observable<T>, take: (answer: T) => void): void {
    if (this.isBusy) return;
    this.isBusy = true;
    this.request = request
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => (this.isBusy = false)),
      )
      .subscribe({ next: take, error: (error: unknown) => this.dialogService.showError(error) });
  }
}
