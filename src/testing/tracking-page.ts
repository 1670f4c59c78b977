/*
 * Opens a routed page through the router's testing harness, so that it gets its parameters from a
 * real address. Language, settings, context, routes and spies are all in place before the harness
 * creates the page, whose first steps therefore already meet them. The returned helpers read the
 * page, tap its buttons and take the requests it has sent.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { TranslateService } from '@ngx-translate/core';
import english from '../../public/assets/i18n/en.json';
import { SettingManager } from '../app/core/config/setting-manager';
import { AppContext } from '../app/core/context/app-context';
import { DialogService } from '../app/core/dialog/dialog.service';
import { RoutingService } from '../app/core/routing/routing.service';
import type { Json } from '../app/model/data';
import { startServices } from './enter-store';

export interface PageSurroundings {
  settings?: Json;
  /** Fields of the app context. */
  context?: Json;
  /** Runs before the page is made. */
  prepare?: () => void;
}

/** A page about placed orders at an address, in English. Where it leads is noted, not followed. */
export async function openTrackingPage<T>(
  component: Type<T>,
  address: string,
  around: PageSurroundings = {},
) {
  const http = startServices();
  TestBed.inject(TranslateService).setTranslation('en', english);
  TestBed.inject(TranslateService).use('en');
  Object.assign(TestBed.inject(SettingManager).merged, around.settings);
  Object.assign(TestBed.inject(AppContext), around.context);
  const paths = ['store/:storeId/order/:orderId', 'court/:courtId/:page', 'brand/:brandId/:page'];
  // Each path leads to the same component, and the address must fit one of them:
  // "store/101/order/7" gives `storeId` 101 and `orderId` 7.
  TestBed.inject(Router).resetConfig(paths.map((path) => ({ path, component })));
  const navigate = vi.spyOn(TestBed.inject(RoutingService), 'navigate').mockReturnValue();
  const showError = vi.spyOn(TestBed.inject(DialogService), 'showError').mockReturnValue();
  // Comes after the spies and settings, so that it can still change them.
  around.prepare?.();
  const harness = await RouterTestingHarness.create();
  // Naming the component makes the harness fail if the address activates a different one.
  const page = await harness.navigateByUrl(address, component);
  // Redraws, then asks for the element anew, since a navigation may have replaced it.
  const view = () => {
    harness.fixture.changeDetectorRef.markForCheck();
    harness.detectChanges();
    return harness.routeNativeElement!;
  };

  return {
    page,
    harness,
    navigate,
    showError,
    /** The requests to such an address since it was last asked for. */
    sent: (part: string) => http.match(({ url }) => url.includes(part)),
    text: () => view().textContent,
    // Redraws before the search but not after the click; the next `text` or `tap` shows the
    // effect. A missing button throws.
    tap: (name: string) =>
      [...view().querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click(),
  };
}
