/*
 * Shows the room fields that the context yields and hands their trimmed values to the `check`
 * input once the form is valid and no check is running. The busy signal is set before the call and
 * cleared when the promise settles, so it serves both as the lock and as the button's aria-busy.
 * With no fields the component alerts on construction and its button stays disabled.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, input, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { AppContext } from '../../core/context/app-context';
import { DialogService } from '../../core/dialog/dialog.service';
import {
  RoomFieldsComponent,
  roomFieldsOf,
  roomFormOf,
} from '../../payment/framework/offline/room/room-fields.component';
import { screenParts } from '../../ui/widgets/screen-parts';

/** Asks which room is the guest's, under a line of its host, and has it checked once at a time. */
@Component({
  selector: 'app-room-form',
  imports: [ReactiveFormsModule, RoomFieldsComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'ui-body block px-6 pb-6' },
  template: `
    <form class="mx-auto max-w-100" novalidate [formGroup]="form" (ngSubmit)="submit()">
      <div class="mx-auto mt-4 center size-16 rounded-full bg-(--P50) text-brand-ink">
        <app-icon source="mat" name="hotel" [size]="32" />
      </div>
      <p class="mt-4 mb-6 text-center text-base text-ink-soft"><ng-content /></p>
      <app-room-fields [fields]="fields" [form]="form" />
      <button
        type="submit"
        class="ui-btn ui-btn-primary w-full"
        [disabled]="!fields.length"
        [attr.aria-busy]="isBusy()"
      >
        {{ 'buttons.confirm' | translate }}
      </button>
    </form>
  `,
})
export class RoomFormComponent {
  /** Tells of its failures itself. */
  readonly check = input.required<(values: Record<string, string>) => Promise<void>>();

  protected readonly fields = roomFieldsOf(inject(AppContext));
  /**
   * Initialisers run from top to bottom, so this has to stay below `fields`.
   */
  protected readonly form = roomFormOf(this.fields);
  protected readonly isBusy = signal(false);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    if (!this.fields.length)
      inject(DialogService).showAlert('', 'checkRoomFields not defined. Please define it!');
  }

  protected async submit(): Promise<void> {
    this.form.markAllAsTouched();
    // The form element carries ng-invalid as well, so the selector names the controls that can
    // take the focus. With a valid form nothing matches.
    this.host.querySelector<HTMLElement>(':is(input, mat-select).ng-invalid')?.focus();
    // aria-busy does not stop a click, so a second submit during a check has to end here.
    if (this.form.invalid || this.isBusy()) return;
    this.isBusy.set(true);
    // A typed " 12 " is passed on as "12".
    const typed = Object.entries(this.form.getRawValue()).map(([name, value]) => [name, value.trim()]);
    // A rejection clears the busy state too, but is not caught here.
    await this.check()(Object.fromEntries(typed)).finally(() => this.isBusy.set(false));
  }
}
