/*
 * Joins an address input to a lookup in two ways: typed text is sent to the lookup and its
 * suggestions are listed here, or the input is attached once to suggestions that the provider
 * draws. Either way a failure ends up in `problem`, not in an exception. A chosen suggestion goes
 * to the lookup, which sets the text and reports the place.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input, signal } from '@angular/core';
import { MatAutocomplete, MatAutocompleteTrigger } from '@angular/material/autocomplete';
import { fieldParts } from '../../ui/widgets/controls/field-parts';
import { screenParts } from '../../ui/widgets/screen-parts';
import { HighlightPipe } from './highlight.pipe';
import type { PlaceLookup } from './place-lookup';
import type { Suggestion } from './places';

/** An address field with suggestions. It is not there where the brand has no address search. */
@Component({
  selector: 'app-place-field',
  imports: [HighlightPipe, MatAutocomplete, MatAutocompleteTrigger, fieldParts, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block empty:hidden' },
  templateUrl: './place-field.component.html',
})
export class PlaceFieldComponent {
  readonly lookup = input.required<PlaceLookup>();
  /** With a button for the device's position. */
  readonly locate = input(false, { transform: booleanAttribute });
  /** Invites to search a delivery address. */
  readonly delivery = input(false, { transform: booleanAttribute });

  protected readonly autoCompleteValues = signal<Suggestion[]>([]);
  protected readonly problem = signal<'no-match' | 'no-search' | null>(null);
  /**
   * Number of the latest question; an answer to an older one is dropped.
   */
  private asked = 0;
  private isAttached = false;

  protected async onAwsAutocompleteChanged(text: string): Promise<void> {
    const asked = ++this.asked;
    this.lookup().fieldText.set(text);
    const value = text.trim();
    // Blank text gives an empty list without a request, and a failed search gives undefined. The
    // lines below rely on that difference.
    const found = value ? await this.lookup().suggest(value).catch(warn) : [];
    if (asked !== this.asked) return;
    // After a failure the previous suggestions stay.
    if (found) this.autoCompleteValues.set(found);
    // Undefined gives no-search, "xyz" with an empty list gives no-match, and blank text gives
    // null.
    this.problem.set(!found ? 'no-search' : value && !found.length ? 'no-match' : null);
  }

  protected onSelectAutocomplete({ Place }: Suggestion): void {
    // Makes a pending search outdated, so that it cannot fill the list again after the choice.
    this.asked++;
    this.autoCompleteValues.set([]);
    this.problem.set(null);
    this.lookup().processResult(Place);
  }

  protected displayAutocompleteText(option: Suggestion | null): string {
    return option?.Place.Label ?? '';
  }

  protected async attachSuggestions(field: HTMLInputElement): Promise<void> {
    if (this.isAttached) return;
    // Set before the wait, so that a second call meanwhile does not attach twice. A failure sets
    // it back to false, and the next call tries again.
    this.isAttached = true;
    this.isAttached = await this.lookup()
      .attachSuggestions(field)
      .then(() => true, warn)
      .then(Boolean);
    this.problem.set(this.isAttached ? null : 'no-search');
  }
}

/**
 * Returns undefined, which both callers read as failure.
 */
function warn(error: unknown): undefined {
  console.warn('The address search failed', error);
}
