import { Component, Input } from '@angular/core';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BaseView } from '../../../ui/bases/base-view';
import { type Step, StepRowComponent } from '../../../ui/widgets/status/step-row.component';
import { stoppedDelivery } from './order-state';
import { TrackerNoteComponent } from './tracker-note.component';

/** Each step with the courier's statuses that mean it. */
const allSteps: (Omit<Step, 'title'> & { name: string; statuses: string[] })[] = [
  { name: 'confirming-order', icon: 'library_books', statuses: ['pending'] },
  {
    name: 'preparing-order',
    icon: 'outdoor_grill',
    statuses: ['accepted', 'allocated', 'allocating', 'assigning'],
  },
  { name: 'delivering', icon: 'vx_delivery_bike', source: 'custom', statuses: ['picked'] },
  { name: 'nearby', statuses: ['arrived'] },
  { name: 'delivered', icon: 'house', statuses: ['delivered', 'completed'] },
];
const ownSteps = allSteps.filter(({ name }) => name !== 'nearby');

/** The way of an order that is brought to the guest. */
@Component({
  selector: 'app-delivery-status',
  imports: [StepRowComponent, TrackerNoteComponent],
  host: { class: 'block' },
  template: `
    <app-step-row
      class="capitalize"
      [steps]="steps"
      [current]="getStayIndex(order)"
      [dimmed]="order?.status === 'cancelled'"
    />
    <app-tracker-note [status]="order?.status" [time]="order?.schedule" />
  `,
})
export class DeliveryStatusComponent extends BaseView {
  @Input() order?: PlacedOrder | null;

  private readonly deliveryStatusDeliveredAsCompleted = this.settingManager.get(
    'deliveryStatusDeliveredCompleted',
    false,
  );

  protected get steps(): Step[] {
    return (this.hideNearby(this.order) ? ownSteps : allSteps).map(({ name, icon, source }) => ({
      title: this.t.instant(`byod.components.order-card.${name}`) as string,
      icon,
      source,
    }));
  }

  /** Only outside couriers tell when they are near. */
  hideNearby(order: PlacedOrder | null | undefined): boolean {
    return !!order && (order.courier?.type || 'self') === 'self';
  }

  getStayIndex(order: PlacedOrder | null | undefined): number {
    let status = order?.deliveryStatus?.toLowerCase() ?? '';
    if (stoppedDelivery.includes(status)) return -1;
    const isOwn = this.hideNearby(order);
    if (isOwn && status === 'arrived')
      status = this.deliveryStatusDeliveredAsCompleted ? 'delivered' : 'picked';
    return Math.max(
      0,
      (isOwn ? ownSteps : allSteps).findIndex(({ statuses }) => statuses.includes(status)),
    );
  }
}
