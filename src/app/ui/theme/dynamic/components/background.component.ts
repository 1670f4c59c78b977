import { Component } from '@angular/core';
import { ImgComponent } from '../../../widgets/pictures/img.component';
import { BaseComponent } from '../base-component';

@Component({
  selector: 'theme-background',
  imports: [ImgComponent],
  template: `<div class="absolute inset-0">
    <app-img type="background" [src]="$any(data['imageUrl'])" />
  </div>`,
  styles: '@layer components { :host { display: block; position: relative; } }',
})
export class BackgroundComponent extends BaseComponent {}
