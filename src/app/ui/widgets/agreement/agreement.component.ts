import { Component, computed, effect, inject, input, model, signal, untracked } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDialogRef } from '@angular/material/dialog';
import { edition } from '../../../core/config/edition';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { screenParts } from '../screen-parts';
import { SafeHtmlPipe } from '../../formatters/safe-html.pipe';
import { SanitizePipe } from '../../formatters/sanitize.pipe';
import { AgreementAnswer, AgreementInput, AgreementService } from '../../services/agreement.service';

const TEXT_KINDS = ['BodyText', 'text/plain', 'text/html'];

/** Shows agreements one after the other and tells the opener whether the guest accepts them. */
@Component({
  selector: 'app-agreement',
  imports: [MatCheckbox, SafeHtmlPipe, SanitizePipe, screenParts],
  templateUrl: './agreement.component.html',
  host: { class: 'block' },
})
export class AgreementComponent {
  /** What to show, where the screen is not a page of the modal outlet. */
  readonly parentComponentData = input<AgreementInput>();
  /** Counts the presses of the host's back button. */
  readonly backs = input(0);
  /** Set by the host to close the screen. */
  readonly close = model(false);

  protected readonly context = inject(AppContext);
  private readonly agreementService = inject(AgreementService);
  private readonly dialogRef = inject<MatDialogRef<unknown, AgreementAnswer>>(MatDialogRef, {
    optional: true,
  });
  private readonly dialogService = inject(DialogService);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);
  private readonly modalInput = this.routingService.getAuxInput<AgreementInput>();

  protected readonly screen = computed(() => this.parentComponentData() ?? this.modalInput ?? {});
  protected readonly agreement = computed(() => this.list()[this.index()]);
  protected readonly kind = computed(() => {
    const mime = this.agreement()?.mime ?? '';
    return mime === 'application/pdf' ? 'document' : TEXT_KINDS.includes(mime) ? 'text' : 'none';
  });
  protected readonly inOneStep =
    !this.platformService.isAliApp() &&
    !!edition.qxWebBrandId &&
    Number(this.context.brandId) === edition.qxWebBrandId;
  protected marketing?: boolean;

  private readonly index = signal(0);
  private readonly list = computed(() => this.screen().list ?? []);
  private readonly trigger = computed(() => this.screen().trigger ?? this.list().at(-1)?.trigger ?? []);

  constructor() {
    effect(() => {
      if (this.backs() > 0) untracked(() => this.stepBack());
    });
    effect(() => {
      if (this.close()) untracked(() => this.closeScreen());
    });
  }

  protected accept(): void {
    const agreement = this.agreement();
    if (!agreement) return;
    this.agreementService.rememberInTab(agreement, this.trigger());
    if (this.index() + 1 < this.list().length) this.index.update((index) => index + 1);
    else this.answer({ action: 'accept', marketing: this.marketing });
  }

  /** Accepts the whole list; only its first agreement is remembered. */
  protected acceptAll(): void {
    const [first] = this.list();
    if (!first) return;
    this.agreementService.rememberInTab(first, this.trigger());
    this.agreementService.rememberOnDevice(first, this.trigger());
    this.answer({ action: 'accept' });
  }

  private stepBack(): void {
    if (this.index() > 0) this.index.update((index) => index - 1);
    else if (this.dialogRef) this.dialogRef.close();
    else this.routingService.navigateCloseModal();
  }

  private closeScreen(): void {
    this.close.set(false);
    this.index.set(0);
    const { autoClose = true } = this.routingService.getAuxProfile().extras ?? {};
    // Who declines the rules at the end of a form has not given the form up.
    if (!this.dialogRef && autoClose) this.routingService.navigateCloseModal();
    else this.answer({ action: 'close' });
  }

  private answer(answer: AgreementAnswer): void {
    if (this.dialogRef) this.dialogRef.close(answer);
    else this.dialogService.submitAuxDialog(answer, answer.action === 'accept');
  }
}
