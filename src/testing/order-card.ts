/*
 * Draws a component for a placed order and returns the means to read, tap and update it. Settings,
 * menu and language go into the services before the component is created; then the inputs are set
 * and the first draw follows. `read` redraws before it looks, `tap` and `update` after they act,
 * so a test need not do so itself.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import english from '../../public/assets/i18n/en.json';
import { SettingManager } from '../app/core/config/setting-manager';
import { OrderContext } from '../app/core/context/order-context';
import type { Json } from '../app/model/data';
import type { PlacedOrder } from '../app/model/order/placed-order';
import { startServices } from './enter-store';

export interface Surroundings {
  inputs?: Json;
  settings?: Json;
  /** The settings of the menu that is loaded. */
  menu?: Json;
  context?: Json;
}

/** A view of a placed order, in English. */
export function showOrder(view: Type<unknown>, fields: Partial<PlacedOrder>, around: Surroundings = {}) {
  const http = startServices(around.context);
  const translator = TestBed.inject(TranslateService);
  translator.setTranslation('en', english);
  translator.use('en');
  Object.assign(TestBed.inject(SettingManager).merged, around.settings);
  if (around.menu) Object.assign(TestBed.inject(OrderContext), { menu: { settings: around.menu } });

  const order: PlacedOrder = { id: 7, storeId: 101, type: 'takeaway', status: 'paid', ...fields };
  const fixture = TestBed.createComponent(view);
  // `inputs` comes last, so an `order` in it would replace the one built here, while `update`
  // would go on changing the latter.
  for (const [name, value] of Object.entries({ order, ...around.inputs }))
    fixture.componentRef.setInput(name, value);
  const page = fixture.nativeElement as HTMLElement;
  const redraw = () => {
    // `update` changes the order in place, so its input keeps the same reference; without this
    // mark an OnPush view would not be checked again.
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };
  // A label for screen readers counts before the text, and the first button that contains the name
  // wins: "Pay" would also find "Pay later".
  const button = (name: string) =>
    [...page.querySelectorAll('button')].find((each) =>
      (each.getAttribute('aria-label') ?? each.textContent).includes(name),
    );
  redraw();

  return {
    http,
    fixture,
    page,
    button,
    /** The words of what the selector finds, without icons and closed lists. */
    read: (selector: string) => {
      redraw();
      return [...page.querySelectorAll(selector)].filter((found) => !found.closest('.hidden')).map(wordsOf);
    },
    tap: (name: string) => {
      button(name)!.click();
      redraw();
    },
    /** A live update: the same record with other fields. */
    update: (changes: Partial<PlacedOrder>) => {
      Object.assign(order, changes);
      redraw();
    },
  };
}

export function wordsOf(element: Element): string {
  // Works on a copy, so the page keeps its icons.
  const copy = element.cloneNode(true) as Element;
  copy.querySelectorAll('app-icon').forEach((icon) => icon.remove());
  // Keeps the words of neighbouring elements apart: "2" and "Tea" in two spans read "2 Tea", not
  // "2Tea". The surplus spaces are collapsed below.
  copy.querySelectorAll('*').forEach((part) => part.after(' '));
  return copy.textContent.replace(/\s+/g, ' ').trim();
}
