import { Component } from '@angular/core';
import { ImgComponent } from '../../../widgets/pictures/img.component';
import { BaseComponent } from '../base-component';

@Component({
  selector: 'theme-image',
  imports: [ImgComponent],
  template: `<app-img constrain="contain" [content]="$any(data['content'])" />`,
  styles: '@layer components { :host { display: block; } }',
})
export class ImageComponent extends BaseComponent {}
