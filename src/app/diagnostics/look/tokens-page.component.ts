import { Component } from '@angular/core';
import { BasePage } from '../../ui/bases/base-page';

@Component({
  selector: 'app-tokens-page',
  template: '<main class="test-sheet">tokens-page works!</main>',
})
export class TokensPageComponent extends BasePage {}
