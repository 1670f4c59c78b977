import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { WriteRemarkComponent } from './write-remark.component';

/** Edits the remark of a line in the cart. Answers the bare text; the cart writes it into the line. */
@Component({
  selector: 'app-remark',
  imports: [WriteRemarkComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-sub-bar class="border-b border-line" [title]="'byod.dialogs.write-remark.remark' | translate" />
    <div class="ui-body p-4">
      <app-write-remark [showsHeading]="false" [note]="note" (remark)="note = $event" />
    </div>
    <footer class="ui-action-bar">
      <button type="button" class="ui-btn ui-btn-primary" (click)="answer.give(note)">
        {{ 'byod.dialogs.write-remark.confirm' | translate }}
      </button>
    </footer>
  `,
})
export class RemarkDialogComponent extends BasePage {
  // Not by `get`: for a line without a remark that would take a "note" from the address.
  protected note = (this.navParams.input?.['note'] as string | undefined) ?? '';
  protected readonly answer = new AnswerOnce();
}
