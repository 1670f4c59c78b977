import { Component, inject } from '@angular/core';
import { BasePage } from '../../ui/bases/base-page';
import { ThemeTokenService } from '../../ui/theme/theme-token.service';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { OptionSelectComponent } from './option-select.component';

@Component({
  selector: 'app-theme-page',
  imports: [AppNavBarComponent, OptionSelectComponent],
  template: `
    <app-nav-bar title="THEME DEMO" language />
    <main class="test-sheet">
      <app-option-select label="Theme" [options]="themes" [titles]="titles" [(value)]="activeTheme" />
      <button type="button" class="ui-btn ui-btn-primary" (click)="injectCss()">Inject Dynamic CSS</button>
    </main>
  `,
})
export class ThemePageComponent extends BasePage {
  activeTheme = 'standard';

  protected readonly titles = ['Standard', 'Base', 'Flat', 'Cute', 'Luxury'];
  protected readonly themes = this.titles.map((title) => title.toLowerCase());

  private readonly themeTokenService = inject(ThemeTokenService);

  protected injectCss(): void {
    this.themeTokenService.setCssVars({ 'button-color': '#ee2222', 'font-size': '20px' });
  }
}
