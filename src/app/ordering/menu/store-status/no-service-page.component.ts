import { Component } from '@angular/core';
import { BasePage } from '../../../ui/bases/base-page';
import { NoServiceComponent } from './no-service.component';

/** Says why nothing can be ordered in a food court now. */
@Component({
  selector: 'app-no-service-page',
  imports: [NoServiceComponent],
  template: '<app-no-service />',
})
export class NoServicePageComponent extends BasePage {}
