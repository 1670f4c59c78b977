import { Component, Input } from '@angular/core';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BaseView } from '../../../ui/bases/base-view';
import { type Step, StepRowComponent } from '../../../ui/widgets/status/step-row.component';
import { deliveryStepOf, deliverySteps } from './delivery-steps';
import { TrackerNoteComponent } from './tracker-note.component';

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
    <app-tracker-note [status]="order?.status" [time]="order?.schedule" [isMade]="getStayIndex(order) > 1" />
  `,
})
export class DeliveryStatusComponent extends BaseView {
  @Input() order?: PlacedOrder | null;

  private readonly deliveryStatusDeliveredAsCompleted = this.settingManager.get(
    'deliveryStatusDeliveredCompleted',
    false,
  );

  protected get steps(): Step[] {
    return deliverySteps(this.order).map(({ name, icon, source }) => ({
      title: this.t.instant(`byod.components.order-card.${name}`) as string,
      icon,
      source,
    }));
  }

  getStayIndex(order: PlacedOrder | null | undefined): number {
    return deliveryStepOf(order, this.deliveryStatusDeliveredAsCompleted);
  }
}
