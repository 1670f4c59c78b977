import { Component } from '@angular/core';
import { AppContainerLayoutComponent } from '../../ui/widgets/frame/app-container-layout.component';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { BrandHomePage } from '../home/brand-home-page';

/** For brands that have no home of their own yet. The route data `homeMenu` adds the button of the side menu. */
@Component({
  selector: 'app-home-page',
  imports: [AppContainerLayoutComponent, AppNavBarComponent],
  host: { class: 'block h-full bg-page' },
  template: `
    <app-container-layout>
      <app-nav-bar nav title="Home" [menu]="route.snapshot.data['homeMenu']">
        <p left class="truncate px-2 text-lg font-semibold">Home</p>
      </app-nav-bar>
      <h1 center class="px-edge py-16 text-center text-xl font-semibold">Home Page!</h1>
    </app-container-layout>
  `,
})
export default class PlaceholderHomePageComponent extends BrandHomePage {}
