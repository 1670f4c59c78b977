import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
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
const TAKEN_WITH = 'ticketSession';

/** The ticket that counts of a session's list: its first, unless that is cancelled. */
export function heldTicket(tickets: Ticket[] | null): Ticket | undefined {
  const first = tickets?.[0];
  return first?.status === 'cancelled' ? undefined : first;
}

/** Tickets belong to the session, so guests need no account. */
@Injectable({ providedIn: 'root' })
export class TicketService {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly memberContext = inject(MemberContext);

  createTicket(ticket: Record<string, Id>): Observable<Ticket> {
    // The first menu gives a guest a new session, which would know nothing of the ticket. A member's stays, and is not copied.
    if (!this.memberContext.isMember())
      LocalStorageHelper.setSessionStorage(TAKEN_WITH, this.session().session);
    // The backend fills in the id.
    const trackerUrl = `${location.protocol}//${location.host}/queue/ticket/@ticketId`;
    return this.dataService.postWithParams(TICKETS, { ...ticket, ...this.session(), trackerUrl });
  }

  getTicket(ticketId: Id): Observable<Ticket | null> {
    return this.dataService.get(addressOf(ticketId), this.session());
  }

  listTicket(storeId: Id): Observable<Ticket[] | null> {
    return this.dataService.get(TICKETS, { storeId, ...this.session() });
  }

  cancelTicket(ticketId: Id): Observable<Ticket | null> {
    return this.dataService.putWithParams(addressOf(ticketId), { action: 'cancel', ...this.session() });
  }

  private session(): { session: string } {
    return {
      session:
        LocalStorageHelper.getSessionStorage<string>(TAKEN_WITH) ?? this.configService.getAnonSessionId(),
    };
  }
}

function addressOf(ticketId: Id): string {
  return `/api/v1/queue/ticket/${encodeURIComponent(ticketId)}.json`;
}
