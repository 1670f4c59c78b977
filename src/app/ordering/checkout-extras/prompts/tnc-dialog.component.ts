/*
 * Shows either a page in an iframe or an agreement's title and body as HTML, with a footer that
 * depends on the input. The input comes from the dialog data or else from the navigation, and
 * closing takes the matching way. What to show is settled once in the initialisers, whose order
 * counts: the input, then the PDF check, then the address.
 */
import { Component, inject } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { Agreement } from '../../../model/member/member-records';
import { BasePage } from '../../../ui/bases/base-page';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import { SanitizePipe } from '../../../ui/formatters/sanitize.pipe';
import { screenParts } from '../../../ui/widgets/screen-parts';

interface TncInput {
  /** A page to show; an agreement goes before it. */
  tncUrl?: string;
  agreement?: Pick<Agreement, 'mime' | 'title' | 'body' | 'url'>;
  needToAgreeMarketing?: boolean;
  /** Who sends the offers. */
  textParams?: string;
  /** There is nothing to agree to. */
  isFAQ?: boolean;
  /**
   * Goes before the other flags: the marketing box is not shown either.
   */
  hideFooter?: boolean;
}

/** Shows terms. It opens by its route or by its name, and answers nothing. */
@Component({
  selector: 'app-tnc-dialog',
  imports: [MatCheckbox, SafeHtmlPipe, SanitizePipe, screenParts],
  host: { class: 'ui-page bg-surface' },
  template: `
    @let title = 'byod.dialogs.tnc-dialog.title' | translate;
    <app-sub-bar customCloseLogic [back]="false" [title]="title" (closed)="close()" />
    @if (address) {
      <iframe class="min-h-0 w-full flex-1" [title]="title" [src]="address | sanitize"></iframe>
    } @else {
      <div class="ui-body px-4 pb-4" tabindex="0">
        @if (!isPdf) {
          @if (input.agreement?.title; as heading) {
            <h2 class="pb-3 text-xl font-semibold contain-content" [innerHTML]="heading | safeHtml"></h2>
          }
          @if (input.agreement?.body; as body) {
            <div class="prose max-w-none" [innerHTML]="body | safeHtml"></div>
          }
        }
      </div>
    }
    @if (!input.hideFooter && (input.needToAgreeMarketing || !input.isFAQ)) {
      <footer class="ui-action-bar">
        @if (input.needToAgreeMarketing) {
          <mat-checkbox [checked]="marketing" (change)="marketing = $event.checked">
            {{ 'byod.dialogs.tnc-dialog.agree-text' | translate: { name: input.textParams ?? '' } }}
          </mat-checkbox>
        }
        @if (!input.isFAQ) {
          <button type="button" class="ui-btn ui-btn-primary" (click)="close()">
            {{ 'byod.dialogs.tnc-dialog.confirm' | translate }}
          </button>
        }
      </footer>
    }
  `,
})
export default class TncDialogComponent extends BasePage {
  /**
   * Null when the terms were opened by their route. Without the optional flag the injection would
   * throw there.
   */
  private readonly dialogRef = inject(MatDialogRef, { optional: true });

  /**
   * Dialog data goes before navigation params, and the empty object lets the template read the
   * flags without a check.
   */
  protected readonly input: TncInput =
    inject<TncInput>(MAT_DIALOG_DATA, { optional: true }) ?? this.navParams.input ?? {};
  /**
   * The match is exact, including upper and lower case. Any other type is shown as title and body.
   */
  protected readonly isPdf = ['PDF', 'application/pdf'].includes(this.input.agreement?.mime ?? '');
  protected readonly address = this.getAddress();
  /**
   * The box starts ticked. The value stays in this component, since close passes nothing on.
   */
  protected marketing = true;

  protected close(): void {
    if (this.dialogRef) this.dialogRef.close();
    else this.routingService.navigateCloseModal();
  }

  /**
   * Gives the iframe's address, or undefined to have the text shown instead. An agreement of type
   * 'PDF' with the url 'terms.pdf' gives 'terms.pdf#toolbar=0', where the fragment asks the PDF
   * viewer to hide its toolbar.
   */
  private getAddress(): string | undefined {
    const { agreement, tncUrl } = this.input;
    // The page's own address counts only without an agreement, even if that agreement has no url.
    if (!agreement) return tncUrl;
    return this.isPdf && agreement.url ? `${agreement.url}#toolbar=0` : undefined;
  }
}
