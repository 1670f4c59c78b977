import { Component } from '@angular/core';
import { FooterComponent } from '../../../widgets/footer/footer.component';
import { BaseComponent } from '../base-component';

@Component({
  selector: 'theme-footer',
  imports: [FooterComponent],
  template: '<app-footer />',
  styles: '@layer components { :host { display: block; } }',
})
export class ThemeFooterComponent extends BaseComponent {}
