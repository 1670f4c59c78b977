import { Component } from '@angular/core';
import { LocaleStringPipe } from '../../../formatters/locale-string.pipe';
import { AppNavBarComponent } from '../../../widgets/nav-bar/app-nav-bar.component';
import { BaseComponent } from '../base-component';

@Component({
  selector: 'theme-nav-bar',
  imports: [AppNavBarComponent, LocaleStringPipe],
  template: `
    <app-nav-bar
      [title]="data['content'] | i18n: context?.userLang"
      [menu]="!!data['menu']"
      [language]="!!data['language']"
      [homePage]="!!data['homePage']"
    />
  `,
  styles: '@layer components { :host { display: block; } }',
})
export class NavBarComponent extends BaseComponent {}
