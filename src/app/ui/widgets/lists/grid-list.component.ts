import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  computed,
  contentChild,
  input,
  signal,
} from '@angular/core';
import { screenParts } from '../screen-parts';

/** A grid of equal cells that shows the first few and the rest on request; the host's template draws one cell. */
@Component({
  selector: 'app-grid-list',
  imports: [NgTemplateOutlet, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="list" [style.flex-direction]="flexDirection()">
      @for (content of shown(); track $index) {
        <div class="item">
          <ng-container [ngTemplateOutlet]="cell() ?? null" [ngTemplateOutletContext]="{ content }" />
        </div>
      }
      @if (folds()) {
        <button
          [appIconButton]="showAll() ? 'expand_less' : 'more_horiz'"
          class="btn self-center justify-self-center"
          [label]="showAll() ? 'ux.action.less' : 'ux.action.more'"
          [attr.aria-expanded]="showAll()"
          (click)="toggle()"
        ></button>
      }
    </div>
  `,
  styles: `
    @layer components {
      :host {
        display: block;
      }
      .list {
        display: grid;
        grid-template-columns: repeat(auto-fill, 8rem);
        justify-content: center;
        gap: 1.25rem 0.8rem;
      }
      .item {
        cursor: pointer;
      }
      @media (max-width: 599.98px) {
        .list {
          grid-template-columns: repeat(auto-fill, minmax(8rem, 1fr));
        }
      }
    }
  `,
})
export class GridListComponent {
  readonly contents = input<readonly unknown[] | null>([]);
  /** How many cells show while the list is folded. */
  readonly hideAfter = input(1);
  readonly flexDirection = input('row');

  protected readonly cell = contentChild(TemplateRef);
  protected readonly showAll = signal(false);
  protected readonly folds = computed(() => this.hideAfter() < (this.contents()?.length ?? 0));
  protected readonly shown = computed(() => {
    const contents = this.contents() ?? [];
    return this.showAll() ? contents : contents.slice(0, this.hideAfter());
  });

  toggle(): void {
    this.showAll.update((showAll) => !showAll);
  }
}
