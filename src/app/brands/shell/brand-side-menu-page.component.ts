import { ChangeDetectionStrategy, Component } from '@angular/core';
import { SideDrawerComponent } from '../../directory/side-menu/side-drawer.component';
import { BrandSideMenuComponent } from './brand-side-menu.component';

@Component({
  selector: 'app-side-menu-page',
  imports: [BrandSideMenuComponent, SideDrawerComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-side-drawer><app-side-menu /></app-side-drawer>',
})
export default class BrandSideMenuPageComponent {}
