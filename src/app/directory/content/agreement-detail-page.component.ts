import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { AppContext } from '../../core/context/app-context';
import { RoutingService } from '../../core/routing/routing.service';
import type { AgreementInput } from '../../ui/services/agreement.service';
import { AgreementComponent } from '../../ui/widgets/agreement/agreement.component';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Agreements to read or to accept, one after the other. */
@Component({
  selector: 'app-agreement-detail-page',
  imports: [AgreementComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex h-full flex-col bg-surface' },
  template: `
    <app-sub-bar
      customCloseLogic
      [title]="input.list?.[0] | i18n: context.userLang : 'title'"
      [closeBackBehaviour]="!!input.closeBackBehaviour"
      data-back
      (backed)="goBack()"
      (closed)="close.set(true)"
    />
    <app-agreement class="min-h-0 flex-1 overflow-y-auto" [backs]="backs()" [(close)]="close" />
  `,
})
export default class AgreementDetailPageComponent {
  protected readonly context = inject(AppContext);
  protected readonly input = inject(RoutingService).getAuxInput<AgreementInput>() ?? {};
  protected readonly backs = signal(0);
  protected readonly close = signal(false);

  protected goBack(): void {
    this.backs.update((backs) => backs + 1);
  }
}
