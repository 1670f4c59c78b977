import { Component } from '@angular/core';
import { BaseComponent } from '../base-component';
import { ThemeDynamicComponent } from '../theme-dynamic.component';

/** Shows its child nodes one after the other. */
@Component({
  selector: 'theme-div',
  imports: [ThemeDynamicComponent],
  template: `
    @for (node of spec.children; track $index) {
      @if (!node.disabled) {
        <theme-dynamic [spec]="node" [data]="{}" [delegate]="$any(delegate)" />
      }
    }
  `,
  styles: '@layer components { :host { display: block; } }',
})
export class DivComponent extends BaseComponent {}
