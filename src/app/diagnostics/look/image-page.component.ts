import { Component } from '@angular/core';
import { BasePage } from '../../ui/bases/base-page';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';
import { testSettings } from '../test-settings';

@Component({
  selector: 'app-image-page',
  imports: [ImgComponent],
  template: `
    <main class="test-sheet">
      <h1>Image DEMO</h1>
      @for (row of rows; track row.label) {
        <p>{{ row.label }}</p>
        <div class="w-72">
          <app-img
            icon="image"
            background="#e4e4e4"
            animate
            [content]="row.content"
            [fallback]="row.fallback"
            [ratio]="16 / 9"
          />
        </div>
      }
      <p>Img BG:</p>
      <div class="size-48"><app-img type="background" [src]="imgUrl" /></div>
    </main>
  `,
})
export class ImagePageComponent extends BasePage {
  readonly content = this.context.ads?.[0];
  readonly content2 = this.context.ads?.[1] && { ...this.context.ads[1], images: null };
  readonly imgUrl = testSettings.picture;

  protected readonly rows = [
    { label: 'Nomral Image: ', content: this.content, fallback: '' },
    { label: 'Fallback with name: ', content: this.content2, fallback: 'name' },
    { label: 'Fallback with first letter: ', content: this.content2, fallback: 'prefix' },
  ] as const;
}
