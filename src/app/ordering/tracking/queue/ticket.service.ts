import { Injectable, inject } from '@angular/core';
import { type Observable, tap } from 'rxjs';
import { ConfigService } from '../../../core/config/config.service';
import { MemberContext } from '../../../core/context/member-context';
import { DataService } from '../../../core/http/data.service';
import { LocalStorageHelper } from '../../../core/storage/local-storage-helper';

type Id = number | string;

/** A place in a store's queue. */
export interface Ticket {
  id: Id;
  status?: string;
}

const TICKETS = '/api/v1/queue/ticket.json';
const WAITING = 'queueTickets';

/** A guest's tickets that have not ended, and the session that took them. It may have one whose number never arrived. */
interface Waiting {
  session: string;
  ids: string[];
}

const isEnded = ({ status }: Ticket) => status === 'cancelled';

/** The ticket that counts of a session's list: its first, unless that is cancelled. */
export function heldTicket(tickets: Ticket[] | null): Ticket | undefined {
  const first = tickets?.[0];
  return first && isEnded(first) ? undefined : first;
}

/** Tickets belong to the session, so guests need no account. */
@Injectable({ providedIn: 'root' })
export class TicketService {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly memberContext = inject(MemberContext);

  createTicket(ticket: Record<string, Id>): Observable<Ticket> {
    const { session } = this.session();
    const before = this.waiting();
    // The first menu gives a guest a new session, which would know nothing of the ticket. A member's stays, and is not copied.
    const isKept = !!before || !this.memberContext.isMember();
    if (isKept) LocalStorageHelper.setLocal(WAITING, { session, ids: before?.ids ?? [] });
    // The backend fills in the id.
    const trackerUrl = `${location.protocol}//${location.host}/queue/ticket/@ticketId`;
    return this.dataService.postWithParams<Ticket>(TICKETS, { ...ticket, session, trackerUrl }).pipe(
      tap(({ id }) => {
        if (isKept) this.keep({ session, ids: [...(this.waiting()?.ids ?? []), String(id)] });
      }),
    );
  }

  getTicket(ticketId: Id): Observable<Ticket | null> {
    return this.dataService
      .get<Ticket | null>(addressOf(ticketId), this.session())
      .pipe(tap((ticket) => this.forgetEnded(ticket)));
  }

  listTicket(storeId: Id): Observable<Ticket[] | null> {
    return this.dataService.get<Ticket[] | null>(TICKETS, { storeId, ...this.session() }).pipe(
      tap((tickets) => {
        const waiting = this.waiting();
        if (waiting && !tickets?.length) this.keep(waiting);
      }),
    );
  }

  cancelTicket(ticketId: Id): Observable<Ticket | null> {
    return this.dataService
      .putWithParams<Ticket | null>(addressOf(ticketId), { action: 'cancel', ...this.session() })
      .pipe(tap((ticket) => this.forgetEnded(ticket ?? { id: ticketId, status: 'cancelled' })));
  }

  private session(): { session: string } {
    return { session: this.waiting()?.session ?? this.configService.getAnonSessionId() };
  }

  private forgetEnded(ticket: Ticket | null): void {
    const waiting = this.waiting();
    if (ticket && waiting && isEnded(ticket))
      this.keep({ ...waiting, ids: waiting.ids.filter((id) => id !== String(ticket.id)) });
  }

  /** For every tab: the ticket's own link may open in another. */
  private waiting(): Waiting | null {
    return LocalStorageHelper.getLocal<Waiting>(WAITING);
  }

  private keep(waiting: Waiting): void {
    if (waiting.ids.length) LocalStorageHelper.setLocal(WAITING, waiting);
    else LocalStorageHelper.remove(WAITING);
  }
}

function addressOf(ticketId: Id): string {
  return `/api/v1/queue/ticket/${encodeURIComponent(ticketId)}.json`;
}
