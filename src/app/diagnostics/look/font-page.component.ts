import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Shows the fonts that a brand's styles define. */
@Component({
  selector: 'app-font-page',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <main class="test-sheet text-xl">
      <h1>CUSTOM FONT DEMO</h1>
      <p>-------------</p>
      <p>Global Default Font</p>
      <p>{{ sample }}</p>
      <button type="button" class="ui-btn ui-btn-primary">{{ sample }}</button>
      @for (font of ['var(--CF1)', 'var(--CF2)']; track font) {
        <p>-------------</p>
        <p>font-family: {{ font }};</p>
        <p [style.font-family]="font">{{ sample }}</p>
      }
    </main>
  `,
})
export class FontPageComponent {
  protected readonly sample = 'HELLO WORLD 漢語 汉语';
}
