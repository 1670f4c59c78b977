import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatRipple } from '@angular/material/core';
import { Router } from '@angular/router';
import { MenuItem } from '../../../core/routing/menu-item';
import { NavigationMenuService } from '../../../core/routing/navigation-menu.service';
import { screenParts } from '../screen-parts';

/** A tab as the navigation lists describe it. */
export interface Tab extends MenuItem {
  activeIcon?: { name?: string };
  /** In the tab bar, "bigBtn" is a raised round button. */
  displayType?: string;
}

/** The bar of tabs at the bottom. It never navigates: its host does, when it hears of a tap. */
@Component({
  selector: 'app-tab-bar',
  imports: [MatRipple, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.ios-sdk-bottom-save]': 'isIos()' },
  templateUrl: './tab-bar.component.html',
  styleUrl: './tab-bar.component.scss',
})
export class TabBarComponent {
  readonly tabs = input<readonly Tab[] | null>([]);
  readonly activeColor = input('var(--P)');
  readonly defaultColor = input('#c4c4c4');
  readonly backgroundColor = input('#FFFFFF');
  readonly enableClickAnimation = input(false, { transform: booleanAttribute });
  /** Leaves room for the home indicator. */
  readonly isIos = input(false, { transform: booleanAttribute });

  readonly tabSelected = output<Tab>();

  protected readonly isWhite = computed(() => /^(#fff(fff)?|white)$/i.test(this.backgroundColor()));

  private readonly navigationMenuService = inject(NavigationMenuService);
  private readonly router = inject(Router);
  private readonly navigation = toSignal(this.router.events);

  isTabActive(tab: Tab): boolean {
    // Every navigation draws the bar again.
    this.navigation();
    return this.navigationMenuService.hasRouteMatch(tab, this.router.url);
  }

  getIconName(tab: Tab): string | undefined {
    return (this.isTabActive(tab) && tab.activeIcon?.name) || tab.icon?.name;
  }

  tabClicked(tab: Tab): void {
    this.tabSelected.emit(tab);
  }
}
