import { Injectable } from '@angular/core';

/** Pages after an order clean up here. Orders with queue tickets keep nothing on the device, so there is nothing to do. */
@Injectable({ providedIn: 'root' })
export class QueueContext {
  clear(): void {}
  save(): void {}
  restore(): void {}
}
