import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import type { ItemCustom } from '../../../model/items/egift';
import type { Item } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { QuantityAction } from '../bases/base-qty-page';
import { TapPause } from '../tap-pause';
import { EgiftCardsComponent } from './egift-cards.component';
import { EgiftFieldComponent } from './egift-field.component';
import { EgiftForm } from './egift-form';

/** Asks who sends gift vouchers and who gets each. There are always as many recipients as the dialog has units. */
@Component({
  selector: 'app-egift-form',
  imports: [EgiftCardsComponent, EgiftFieldComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  templateUrl: './egift-form.component.html',
})
export class EgiftFormComponent implements OnInit {
  readonly item = input.required<Item>();
  /** The record of an edited voucher. */
  readonly stored = input<ItemCustom>();
  readonly itemUrl = input('');
  readonly quantity = input.required<number>();
  /** Asks the dialog, which may refuse, and gives the quantity that results. */
  readonly changeQuantity = input.required<(action: QuantityAction) => number>();
  readonly submitted = output();

  private readonly context = inject(AppContext);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly view = inject(ChangeDetectorRef);
  /** The next recipient's buttons move under the finger. */
  private readonly pause = new TapPause();

  protected egiftForm!: EgiftForm;
  protected readonly egiftCards = this.context.store?.couponTemplates ?? [];
  protected readonly senderCharLimit = 14;
  protected readonly charLimit = computed(() => this.item().messageMaxLength ?? 160);
  protected readonly expandedPanelIndex = signal<number | null>(0);

  ngOnInit(): void {
    const { egiftFields = [], countryCode } = this.context.form ?? {};
    this.egiftForm = new EgiftForm(egiftFields, countryCode, this.stored());
    this.egiftForm.fillUpTo(this.quantity());
  }

  /** One record for each voucher; none while something is amiss, and the guest is then led to it. */
  confirm(): ItemCustom[] | null {
    const invalid = this.egiftForm.findFirstInvalidControl();
    if (!invalid) return this.egiftForm.toRecords();
    this.egiftForm.markAllAsTouched();
    this.view.markForCheck();
    if (invalid.index !== undefined) this.expandedPanelIndex.set(invalid.index);
    this.leadTo(this.idOf(invalid.name, invalid.index), 'center');
    return null;
  }

  protected addRecipient(): void {
    this.pause.run(() => {
      const before = this.egiftForm.egiftGroups.length;
      this.egiftForm.fillUpTo(this.changeQuantity()('add'));
      if (this.egiftForm.egiftGroups.length > before) this.openPanel(before);
    });
  }

  protected removeRecipient(index: number): void {
    this.pause.run(() => {
      const left = this.changeQuantity()('minus');
      if (left === this.egiftForm.egiftGroups.length) return;
      this.egiftForm.removeField(index);
      this.openPanel(Math.min(index, left - 1));
    });
  }

  protected removeAll(): void {
    this.egiftForm.resetAndRestoreFields(this.changeQuantity()('reset'));
    this.openPanel(0);
  }

  protected idOf(name: string, index?: number): string {
    return `egift-${name}-${index ?? 'all'}`;
  }

  /** The button that was pressed is gone; the keyboard goes on from the panel. */
  private openPanel(index: number): void {
    this.expandedPanelIndex.set(index);
    this.leadTo(this.idOf('panel', index), 'start');
  }

  private leadTo(id: string, block: ScrollLogicalPosition): void {
    const show = () => {
      const target = [...this.host.querySelectorAll<HTMLElement>('[id]')].find((each) => each.id === id);
      target?.focus({ preventScroll: true });
      target?.scrollIntoView({ behavior: 'smooth', block });
    };
    afterNextRender(show, { injector: this.injector });
  }
}
