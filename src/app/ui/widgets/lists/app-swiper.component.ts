import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  TemplateRef,
  contentChild,
  input,
  signal,
  booleanAttribute,
} from '@angular/core';

/** A row of cards that scrolls sideways; the host's template draws one card and gets its entry as `content`. */
@Component({
  selector: 'app-swiper',
  imports: [NgTemplateOutlet],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="list no-scrollbar flex overflow-x-auto">
      @for (content of contents(); track $index) {
        <div class="item flex-none" [style.margin-right.px]="gap()">
          <ng-container [ngTemplateOutlet]="card() ?? null" [ngTemplateOutletContext]="{ content }" />
        </div>
      }
    </div>
  `,
  styles: `
    @layer components {
      :host {
        display: block;
      }
      /* Room for the shadows of the cards. */
      .list {
        margin-block: -4px -8px;
        padding-block: 4px 8px;
      }
    }
  `,
})
export class AppSwiperComponent implements OnInit {
  readonly contents = input<readonly unknown[] | null>([]);
  readonly config = input<{ spaceBetween?: number; [setting: string]: unknown } | null>({});
  /** Without effect, like `loop`. */
  readonly autoplay = input(false, { transform: booleanAttribute });
  readonly loop = input(true, { transform: booleanAttribute });

  protected readonly card = contentChild(TemplateRef);
  protected readonly gap = signal(10);

  ngOnInit(): void {
    this.gap.set(this.config()?.spaceBetween || 10);
  }
}
