import { Component, Injector, inject } from '@angular/core';
import { BasePage } from '../ui/bases/base-page';
import { SubBarComponent } from '../ui/widgets/sub-bar.component';
import { testId } from './test-record';

/** Where developers start: leads to the other test pages and to the main areas of the app. */
@Component({
  selector: 'app-module-page',
  imports: [SubBarComponent],
  host: { class: 'block min-h-full bg-surface' },
  template: `
    <app-sub-bar />
    <div class="flex flex-col items-start gap-3 p-4">
      <h1 class="text-lg font-semibold">Module test</h1>
      <button type="button" class="underline" (click)="open('/order/store/' + id + '/mode/takeaway')">
        Go Order
      </button>
      <button type="button" class="underline" (click)="openAuxDialogs()">Go AUX Dialog</button>
      <button type="button" class="underline" (click)="open('/home/brand/' + id)">Go Brand Home</button>
    </div>
  `,
})
export class ModulePageComponent extends BasePage {
  protected readonly id = testId;

  constructor() {
    super(inject(Injector));
  }

  protected open(path: string): void {
    void this.router.navigate([path], { queryParams: { back: true } });
  }

  /** The first modal stays open when it has answered; the second one closes them all. */
  protected openAuxDialogs(): void {
    const show = (answer: unknown) => this.dialogService.showToast(JSON.stringify(answer));
    const size = { minWidth: '700px', minHeight: '700px', height: '700px' };
    const extras = { autoClose: false, state: size };
    this.dialogService.openAux('test/dialog/aux1', { p1: 'V1', p2: 'V2' }, extras, (answer) => {
      show(answer);
      this.dialogService.openAux('test/dialog/aux2', {}, {}, show);
    });
  }
}
