/*
 * Encodes the text into a grid of squares and draws the dark ones as a single SVG path. Both steps
 * are computed signals, so a new text or level encodes again, while a new width just scales the
 * drawing.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { encode } from 'uqr';

/** Draws a text as a QR code. */
@Component({
  selector: 'app-qr-code',
  template: `
    <svg
      role="img"
      class="rounded-md bg-white text-black"
      shape-rendering="crispEdges"
      [attr.aria-label]="label()"
      [attr.width]="width()"
      [attr.height]="width()"
      [attr.viewBox]="'0 0 ' + code().size + ' ' + code().size"
    >
      <path fill="currentColor" [attr.d]="path()" />
    </svg>
  `,
  host: { class: 'inline-block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrCodeComponent {
  readonly text = input.required<string>();
  readonly label = input('');
  /** In pixels. */
  readonly width = input(200);
  /** How much of the code may be unreadable: from "L" (7 %) to "H" (30 %). */
  readonly level = input<'L' | 'M' | 'Q' | 'H'>('M');

  /**
   * The border of 4 squares on each side counts in `size`: the smallest code, 21 squares wide,
   * gives a view box of 29.
   */
  protected readonly code = computed(() => encode(this.text(), { ecc: this.level(), border: 4 }));
  /**
   * Rows are y and columns x, so a dark square in column 5 of row 4 becomes `M5 4h1v1h-1z`.
   */
  protected readonly path = computed(() =>
    this.code()
      .data.map((row, y) => row.map((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : '')).join(''))
      .join(''),
  );
}
