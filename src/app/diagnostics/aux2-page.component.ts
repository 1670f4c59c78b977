import { JsonPipe } from '@angular/common';
import { Component, Injector, inject } from '@angular/core';
import { BasePage } from '../ui/bases/base-page';
import { SubBarComponent } from '../ui/widgets/sub-bar.component';
import { TestConfirmDialogComponent } from './test-confirm-dialog.component';
import { testId } from './test-record';

/** The second of the two modals that open each other. */
@Component({
  selector: 'app-aux2-page',
  imports: [JsonPipe, SubBarComponent],
  host: { class: 'bg-surface' },
  template: `
    <app-sub-bar />
    <div class="flex flex-col items-start gap-3 p-4 wrap-anywhere">
      <p>State: {{ state | json }}</p>
      <button type="button" class="underline" (click)="openNext()">Go AUX1</button>
      <button type="button" class="underline" (click)="jump()">Direct Page Jump</button>
      <button type="button" class="underline" (click)="finish()">Finish Result</button>
      <button type="button" class="underline" (click)="ask()">Popup</button>
    </div>
  `,
})
export class Aux2PageComponent extends BasePage {
  protected readonly state: unknown = history.state;

  constructor() {
    super(inject(Injector));
    console.log(this.route.snapshot.data);
  }

  protected openNext(): void {
    this.dialogService.openAux('test/dialog/aux1');
  }

  protected jump(): void {
    this.routingService.navigate(`/order/store/${testId}/mode/takeaway`);
  }

  protected finish(): void {
    this.dialogService.submitAuxDialog({ HELLO: 'WORLD2' });
  }

  protected ask(): void {
    this.dialogService.openComponent(TestConfirmDialogComponent, {}, {}, (answer) =>
      this.dialogService.showToast(JSON.stringify(answer)),
    );
  }
}
