import { Component, Input } from '@angular/core';
import type { PlacedOrder } from '../../../model/order/placed-order';
import { BaseView } from '../../../ui/bases/base-view';
import { StatusDisplayPipe } from '../../../ui/formatters/status-display.pipe';
import { type Step, StepRowComponent } from '../../../ui/widgets/status/step-row.component';
import { TrackerNoteComponent } from './tracker-note.component';

const pickupStatus = ['paid', 'received', 'ready', 'completed'];

/** The way of an order that the guest picks up. */
@Component({
  selector: 'app-order-time-line',
  imports: [StepRowComponent, TrackerNoteComponent],
  host: { class: 'block' },
  template: `
    @if (order) {
      <app-step-row
        class="capitalize"
        [steps]="steps"
        [current]="getStatusIndex(order.status)"
        [dimmed]="order.status === 'cancelled'"
      />
    }
    <app-tracker-note [status]="order?.status" [time]="order?.pickup" [isMade]="isReady" />
  `,
})
export class OrderTimeLineComponent extends BaseView {
  @Input() order?: PlacedOrder | null;
  /** Without effect. */
  @Input() expanded = false;

  private readonly statusNames = new StatusDisplayPipe();

  protected get steps(): Step[] {
    const title = (step: string) =>
      this.statusNames.transform(step, this.order?.type, this.context.userLang, this.context);
    return [
      { title: title('paid'), icon: 'library_books' },
      { title: title('received'), icon: 'outdoor_grill' },
      {
        title: title('ready'),
        icon: this.isReady ? 'vx_ready_for_pickup_white' : 'vx_ready_for_pickup',
        source: 'custom',
      },
      { title: title('completed'), icon: 'house' },
    ];
  }

  protected get isReady(): boolean {
    return this.getStatusIndex(this.order?.status) >= pickupStatus.indexOf('ready');
  }

  getStatusIndex(status: string | undefined): number {
    return pickupStatus.indexOf(status?.toLowerCase() ?? '');
  }
}
