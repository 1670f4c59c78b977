// Times what a guest waits for, with the longest menu of the demo: `npm run bench`.
import '@angular/compiler';
import { provideHttpClient } from '@angular/common/http';
import { createApplication } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import { JSDOM } from 'jsdom';

// By URL, so that the type check of the tools does not take in the whole app.
const load = (path) => import(new URL(`../${path}.ts`, import.meta.url).href);

/**
 * The address matters: jsdom refuses `localStorage` to a page without a proper origin.
 */
const { window } = new JSDOM('', { url: 'http://localhost/' });
for (const name of ['window', 'document', 'navigator', 'location', 'localStorage', 'sessionStorage']) {
  // Defined rather than assigned, because newer versions of Node have globals such as `navigator`
  // with only a getter.
  Object.defineProperty(globalThis, name, { value: window[name], configurable: true });
}
globalThis.addEventListener = window.addEventListener.bind(window);
console.log = console.warn = () => undefined; // the services greet each start

/**
 * Loaded only now, since static imports would run before the globals above exist.
 */
const { findStore } = await load('server/data/stores');
const { MenuManager } = await load('src/app/engine/menu/menu-manager');
const { OrderManager } = await load('src/app/engine/order/order-manager');
const { Data } = await load('src/app/model/data');
const { Store } = await load('src/app/model/store/store');

const { injector } = await createApplication({ providers: [provideHttpClient(), provideTranslateService()] });
const menus = injector.get(MenuManager);
const orders = injector.get(OrderManager);

/** Runs the step on something fresh each time and prints the median. */
function time(name, limit, prepare, step) {
  // Only `step` is on the clock, not `prepare`. Of 51 sorted times, index 25 is the median, with
  // 25 on either side, so a few slow runs don't shift it. The limit is printed, not enforced.
  const times = Array.from({ length: 51 }, (_, run) => {
    const given = prepare(run);
    const start = performance.now();
    step(given);
    return performance.now() - start;
  }).sort((a, b) => a - b);
  console.info(`${name.padEnd(28)} ${times[25].toFixed(2).padStart(6)} ms, should be below ${limit} ms`);
}

const json = JSON.stringify(findStore(900));
/**
 * Parses anew for each run, so that none gets a store whose menu an earlier run has already
 * processed.
 */
const loadStore = () => Data.toData(Store, JSON.parse(json));
const noon = new Date().setHours(12, 0, 0, 0);

const store = loadStore();
const places = menus.processMenu(store.menu).categories.flatMap((category) => {
  // Takes the first group of each category; items in further groups are not counted or timed.
  const [group] = category.groups;
  return group.items.map((item) => ({ category, group, item }));
});
console.info(`A menu of ${places.length} items`);

time('link and filter the menu', 50, loadStore, (fresh) => {
  menus.processMenu(fresh.menu);
  menus.getAvailableCategories(fresh, noon, true, 'takeaway');
});

time(
  'availability of all items',
  5,
  () => places,
  (all) =>
    all.filter(
      ({ category, group, item }) =>
        menus.isAvailableItem(store, category, group, item, true, noon, 'takeaway') &&
        menus.isAvailableCombo(store, category, item, true, noon, 'takeaway'),
    ),
);

// Created once, so the order grows with the runs and later ones add to a longer list.
orders.createOrder(store, 'takeaway');
time(
  'add a line',
  2,
  (run) => places[run * 7],
  ({ category, group, item }) => orders.addSingleItem(category, group, item, false),
);

// Ends the process even if the app or jsdom still holds something open.
process.exit();
