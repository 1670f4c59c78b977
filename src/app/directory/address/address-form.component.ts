/*
 * Completes an address in one or two rounds and saves it. `known` steers the rounds: while it is
 * null, the lookup fields are shown and a submit fetches the rest; after that, all fields are
 * shown and a submit saves. The fields, the form and the check for a changed place all derive from
 * `known`, so setting it builds a new form. Before saving, the form looks for the same address
 * among the saved ones, and either result leaves through `answered`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, startWith, switchMap } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { AppContext } from '../../core/context/app-context';
import { DialogService } from '../../core/dialog/dialog.service';
import type { Address } from '../../model/member/member-records';
import { screenParts } from '../../ui/widgets/screen-parts';
import { DirectoryService } from '../directory.service';
import { type PinnedPlace, placeFields, placeText } from '../map/places';
import { AddressFieldsComponent, addressForm } from './address-fields.component';
import { SavedAddresses } from './saved-addresses';

export interface AddressAnswer {
  /** "select": the guest has this address already. */
  action: 'saved' | 'select';
  /**
   * For "select" the address that was found, for "saved" the one that the save returned.
   */
  address: Address;
}

type Values = Record<string, unknown>;

/** Where one of them is changed, the address is no longer the place that was found. A floor, a unit or a name moves nothing. */
const PLACE_TEXTS = ['street', 'line', 'city', 'postal'];

/** Completes an address and saves it. Without a place, the fields that the backend can look up come first. */
@Component({
  selector: 'app-address-form',
  imports: [AddressFieldsComponent, ReactiveFormsModule, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    <form class="contents" [formGroup]="form()" (ngSubmit)="inputs.check() && submit()">
      <div class="ui-body flex-auto px-4">
        <div class="mx-auto max-w-100 pt-1">
          @if (!isElsewhere() && known()?.['full']; as full) {
            <p class="mb-4 flex items-center gap-3 rounded-md bg-sunken p-3 font-medium">
              <app-icon source="mat" name="place" class="flex-none text-brand-ink" [size]="24" />{{ full }}
            </p>
          }
          <app-address-fields #inputs [fields]="shownFields()" [form]="form()" />
        </div>
      </div>
      <footer class="ui-action-bar">
        <button type="submit" class="ui-btn ui-btn-primary" [attr.aria-busy]="isBusy()">
          {{ (known() ? 'directory.pages.delivery-add-address-page.save' : 'buttons.continue') | translate }}
        </button>
      </footer>
    </form>
  `,
})
export class AddressFormComponent {
  readonly place = input<PinnedPlace | null>();
  /** The saved address that the form changes. */
  readonly edited = input<Address>();
  readonly answered = output<AddressAnswer>();

  private readonly context = inject(AppContext);
  private readonly directoryService = inject(DirectoryService);
  private readonly saved = inject(SavedAddresses);
  private readonly dialogService = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly addressFields = inject(SettingManager)
    .get('form.addressFields', [
      {
        name: 'street',
        required: true,
        title: inject(TranslateService).instant('directory.pages.delivery-add-address-page.address'),
      },
    ])
    .filter(({ name }) => name);
  /**
   * When no field is marked for autofill, this is empty and the lookup round is left out.
   */
  private readonly autofillFields = this.addressFields.filter((field) => field.autofill);

  protected readonly isBusy = signal(false);
  /** What is known of the address besides what is typed; null while it has still to be looked up. */
  protected readonly known = linkedSignal<Values | null>(() => {
    // A new place or edited address computes this afresh and replaces what a lookup has set. The
    // edited address wins over a place. With neither, autofill fields give null and so a lookup;
    // without them, the empty object goes straight to the full form.
    const place = this.place();
    if (this.edited()) return { ...this.edited() };
    if (!place) return this.autofillFields.length ? null : {};
    return { ...placeFields(place), full: placeText(place), latitude: place.lat, longitude: place.lng };
  });
  protected readonly shownFields = computed(() => {
    const known = this.known();
    // A postal field with editable false can still be typed in this round; in the next it has a
    // value in `known` and is read-only again.
    if (!known) return this.autofillFields.map((field) => ({ ...field, required: true, editable: true }));
    // What nobody has filled in must be open to the guest, or a required field would bar the way.
    return this.addressFields.map((field) => (known[field.name] ? field : { ...field, editable: true }));
  });
  /**
   * A new form starts from `known` alone, so typed text lasts into the next round only because
   * submit merges it in.
   */
  protected readonly form = computed(() => addressForm(this.shownFields(), this.known() ?? {}));
  /**
   * Follows the form as it is replaced: switchMap lets go of the old one, and startWith gives the
   * new one's values at once, since valueChanges is silent until the first edit.
   */
  private readonly typed = toSignal(
    toObservable(this.form).pipe(switchMap((form) => form.valueChanges.pipe(startWith(form.value)))),
  );
  protected readonly isElsewhere = computed(() => isMoved(this.known(), this.typed()));

  protected async submit(): Promise<void> {
    // The button stays clickable while busy, so a second submit is stopped here.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const entries = Object.entries(this.form().getRawValue());
    // Blanks at the ends are cut, so that they do not count as a change of place or reach the
    // saved address.
    const typed = Object.fromEntries(entries.map(([name, value]) => [name, String(value ?? '').trim()]));
    const known = this.known();
    try {
      if (!known) {
        const found = await firstValueFrom(this.directoryService.getTempAddress(typed, this.context.country));
        // What was found wins over what was typed. `known` is no longer null, so the next submit
        // saves.
        this.known.set({ ...typed, ...found });
      } else {
        const answer = await this.save(known, typed);
        // The guest may leave while the save runs, and Angular throws when a destroyed output
        // emits.
        if (!this.destroyRef.destroyed) this.answered.emit(answer);
      }
    } catch (error) {
      this.dialogService.showError(error);
    } finally {
      this.isBusy.set(false);
    }
  }

  private async save(known: Values, typed: Record<string, string>): Promise<AddressAnswer> {
    // Both are undefined for a new address; for an edited one the id goes along with the save.
    const { id, name } = this.edited() ?? {};
    const { latitude, longitude } = known as Partial<Address>;
    // The position is kept only while the typed texts still describe its place. A coordinate of 0
    // counts as none.
    const hasPosition = !!latitude && !!longitude && !isMoved(known, typed);
    const place = { ...typed, ...(hasPosition && { latitude, longitude }) };
    const same = await this.saved.find(place);
    if (same) return { action: 'select', address: same };

    // The name falls back in turn to the earlier name, the typed street, the typed line and the
    // known street: with "8 Bay Road" typed and no name, the address is called "8 Bay Road".
    // geocode is true exactly when no position is sent.
    const fields = {
      ...place,
      name: typed['name'] || name || typed['street'] || typed['line'] || (known['street'] as string),
      type: 'shipping',
      geocode: !hasPosition,
      brandId: this.context.brandId,
    };
    return { action: 'saved', address: await this.saved.save(fields, id) };
  }
}

/** What the place had no text for, the guest only adds. */
function isMoved(known: Values | null, typed: Values = {}): boolean {
  // A known street "8 Bay Road" against a typed "1 Far Island" is a move. A city that was not
  // known, or one that the form has no field for, is not.
  return PLACE_TEXTS.some((name) => known?.[name] && name in typed && known[name] !== typed[name]);
}
