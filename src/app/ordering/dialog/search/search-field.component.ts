import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  computed,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatFormField, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { NearEndDirective } from '../../../ui/behaviours/near-end.directive';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Suggestions drawn at a time; one letter is in nearly every name. */
const BATCH = 10;

/** The field of the menu search, with item names to pick below it. */
@Component({
  selector: 'app-search-field',
  imports: [MatFormField, MatInput, MatPrefix, MatSuffix, NearEndDirective, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'relative block' },
  templateUrl: './search-field.component.html',
})
export class SearchFieldComponent {
  readonly keyword = model.required<string>();
  readonly suggestions = input.required<readonly string[]>();
  /** The guest has settled on a keyword, by Enter or from the suggestions. */
  readonly confirmed = output<string>();

  /** From typing until the guest confirms or leaves the field; suggestions that come later stay away. */
  protected readonly isTyping = signal(false);
  protected readonly activeIndex = linkedSignal({ source: this.suggestions, computation: () => -1 });
  private readonly drawn = linkedSignal({ source: this.suggestions, computation: () => BATCH });
  protected readonly options = computed(() =>
    this.isTyping() && this.keyword().trim() ? this.suggestions().slice(0, this.drawn()) : [],
  );

  private readonly field = viewChild.required('field', { read: ElementRef<HTMLInputElement> });
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  constructor() {
    afterNextRender(() => this.focus());
  }

  focus(): void {
    this.field().nativeElement.focus();
  }

  clearSearchKeyword(): void {
    this.keyword.set('');
    this.focus();
  }

  keywordOptionSelected(name: string): void {
    this.keyword.set(name);
    this.confirm(name);
  }

  confirmSearch(event: Event): void {
    event.preventDefault();
    const active = this.options()[this.activeIndex()] as string | undefined;
    if (active) this.keywordOptionSelected(active);
    else this.confirm(this.keyword().trim());
  }

  protected typed(text: string): void {
    this.keyword.set(text);
    this.activeIndex.set(-1);
    this.isTyping.set(true);
  }

  protected drawMore(): void {
    this.drawn.update((count) => count + BATCH);
  }

  protected keyPressed(event: KeyboardEvent): void {
    const count = this.options().length;
    if (!count || event.isComposing) return;
    if (event.key === 'Escape') {
      this.isTyping.set(false);
    } else if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      const step = event.key === 'ArrowDown' ? 1 : -1;
      this.activeIndex.update((index) => Math.max(-1, Math.min(index + step, count - 1)));
      this.list()?.nativeElement.children[this.activeIndex()]?.scrollIntoView({ block: 'nearest' });
    } else {
      return;
    }
    // Also keeps Escape from closing the whole dialog.
    event.preventDefault();
  }

  private confirm(keyword: string): void {
    this.isTyping.set(false);
    this.confirmed.emit(keyword);
  }
}
