import { JsonPipe } from '@angular/common';
import { Component, Injector, inject } from '@angular/core';
import { BasePage } from '../ui/bases/base-page';
import { SubBarComponent } from '../ui/widgets/sub-bar.component';
import { testId } from './test-record';

/** Tries the stack of modals: shows what it was opened with, opens the next one and answers. */
@Component({
  selector: 'app-aux1-page',
  imports: [JsonPipe, SubBarComponent],
  host: { class: 'bg-surface' },
  template: `
    <app-sub-bar />
    <div class="flex flex-col items-start gap-3 p-4 wrap-anywhere">
      <p>State: {{ state | json }}</p>
      <p>Input: {{ input | json }}</p>
      <button type="button" class="underline" (click)="openNext()">Go AUX2</button>
      <button type="button" class="underline" (click)="finish()">Finish Result</button>
      <button type="button" class="underline" (click)="closeAndForward()">Close + Forward</button>
    </div>
  `,
})
export class Aux1PageComponent extends BasePage {
  protected readonly state: unknown = history.state;
  protected readonly input = { p1: this.navParams.get('p1'), p2: this.navParams.get('p2') };

  constructor() {
    super(inject(Injector));
    console.log(this.state);
  }

  protected openNext(): void {
    this.dialogService.openAux('test/dialog/aux2', {}, {}, (answer) =>
      this.dialogService.showToast(JSON.stringify(answer)),
    );
  }

  protected finish(): void {
    this.dialogService.submitAuxDialog({ HELLO: 'WORLD' });
  }

  protected closeAndForward(): void {
    this.routingService.navigateCloseModal({
      forwardUrl: `/order/store/${testId}/mode/takeaway`,
      extras: { queryParams: { back: true } },
    });
  }
}
