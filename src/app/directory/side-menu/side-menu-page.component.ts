import { ChangeDetectionStrategy, Component } from '@angular/core';
import { SideDrawerComponent } from './side-drawer.component';
import { SideMenuComponent } from './side-menu.component';

@Component({
  selector: 'app-side-menu-page',
  imports: [SideDrawerComponent, SideMenuComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-side-drawer><app-side-menu /></app-side-drawer>',
})
export class SideMenuPageComponent {}

@Component({
  selector: 'app-vallesca-side-menu-page',
  imports: [SideDrawerComponent, SideMenuComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<app-side-drawer><app-vallesca-menu /></app-side-drawer>',
})
export class VallescaSideMenuPageComponent {}
