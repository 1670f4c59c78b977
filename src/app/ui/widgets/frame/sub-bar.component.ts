import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Output,
  inject,
  input,
  booleanAttribute,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutingService } from '../../../core/routing/routing.service';
import { IconButtonComponent } from '../controls/icon-button.component';
import { IconComponent } from '../pictures/icon.component';

/** The title bar of dialogs and sub pages. */
@Component({
  selector: 'app-sub-bar',
  imports: [IconButtonComponent, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'sub-bar' },
  template: `
    <div class="flex h-10 min-w-10 items-center">
      @if (back()) {
        <button
          type="button"
          class="back-btn icon-button size-10"
          [attr.aria-label]="'ux.action.back' | translate"
          (click)="backClicked()"
        >
          <app-icon source="mat" name="arrow_back_ios" [size]="18" class="pl-1" />
        </button>
      }
      <ng-content select="[left]" />
    </div>
    <div class="min-w-0 flex-1 overflow-hidden">
      @if (title()) {
        <h1 class="title text-center text-base font-semibold whitespace-pre-line">{{ title() }}</h1>
      }
    </div>
    <div class="flex h-10 min-w-10 items-center justify-end">
      <ng-content select="[right]" />
      @if (close()) {
        <button
          appIconButton="close"
          class="close-btn size-10"
          label="ux.action.close"
          (click)="closeBackBehaviour() ? backClicked() : closeClicked()"
        ></button>
      }
    </div>
  `,
  styles: `
    @layer components {
      :host {
        display: flex;
        flex: none;
        align-items: center;
        gap: 4px;
        min-height: 56px;
        padding: 4px 8px;
        background: #fff;
        color: var(--P-ink);
      }
      .title,
      .back-btn,
      .close-btn {
        color: var(--P800-ink);
      }
    }
  `,
})
export class SubBarComponent {
  readonly title = input<string | null>('');
  /** Without effect. */
  readonly dialog = input(true, { transform: booleanAttribute });
  readonly back = input(true, { transform: booleanAttribute });
  readonly close = input(true, { transform: booleanAttribute });
  /** The cross goes back one step only. */
  readonly closeBackBehaviour = input(false, { transform: booleanAttribute });
  /** The cross only tells its host. */
  readonly customCloseLogic = input(false, { transform: booleanAttribute });

  /** Whoever listens has taken the back button over; `output()` could not tell. */
  @Output() readonly backed = new EventEmitter<object>();
  @Output() readonly closed = new EventEmitter<void>();

  private readonly routingService = inject(RoutingService);

  backClicked(): void {
    if (this.backed.observed) this.backed.emit({});
    else if (this.routingService.isAux()) this.routingService.navigateCloseModal();
    else this.routingService.leavePage();
  }

  closeClicked(): void {
    if (this.customCloseLogic()) this.closed.emit();
    else if (this.routingService.isAux()) this.routingService.navigateCloseAllModal();
    else this.routingService.leavePage();
  }
}
