import type { Routes } from '@angular/router';
import { RouteGuardService } from '../../../core/routing/route-guard.service';
import { TicketPageComponent } from './ticket-page.component';

export const queueRoutes: Routes = [
  'store/:storeId',
  'store/:storeId/ticket/:ticketId',
  'ticket/:ticketId',
].map((path) => ({
  path,
  component: TicketPageComponent,
  title: 'queue.title',
  canActivate: [RouteGuardService],
  data: { entry: true, screen: 'QueueTicket' },
}));
