import type { APIRequestContext, Page } from '@playwright/test';
import { ownStore, servedFromNow } from '../staff-steps';
import type { Dice, Plan } from './plan';

/** What leads to an order in another way, as the documentation names it. What belongs together is set together. */
const SETTINGS: Record<string, unknown>[] = [
  { mandatoryLogin: true },
  { loginReminderBeforeOrder: true },
  { loginReminderBeforeCheckout: true },
  { showOrderConfirm: true },
  { cartPaymentMethodPrompt: true },
  { toolbarCartButton: true, 'menu.checkoutFlow': 'checkout' },
  { promptRewardDialog: true },
  { 'menu.quickAlacarte': false },
  { 'menu.catLayout': 'grid' },
  { 'menu.catLayout': 'sideMenu' },
  { 'menu.setLayout': 'multi-steps' },
  { upSellItemPopup: true },
  { isMultiPromoCode: true },
  { promptRewardDialog: true, isMultiOffer: true },
  { isCheckRecentPlacedOrder: true },
  { showPickupMethodFirst: true },
  { checkoutConfirmEmail: true },
  { comboModifierEdit: true },
  { groupCombo: true },
  { checkItemMin: true },
  { clearSavedCartInMinutes: 0 },
  { clearSavedCartInMinutes: 30 },
  { isPlaceOrderSticky: true },
  { disabledefaultpayment: true },
];
/** No store has its own. */
const OF_BRAND = /^(mandatoryLogin|loginReminderBeforeOrder)$/;
const SUGGESTS_DISHES = 400;
/** Nobody can order a single one where the least counts. */
const AT_LEAST_TWO = 'Paella for One';

export type Settings = Record<string, unknown>;

export const drawSettings = (dice: Dice): Settings =>
  Object.assign(
    {},
    ...Array.from({ length: dice.pick('settings', [0, 1, 2, 3]) }, () => dice.pick('setting', SETTINGS)),
  );

/** In Singapore, and some minutes less: the visit takes its time, too. */
export const hoursLeftToday = () => Math.max(0, 23.7 - ((Date.now() / 3_600_000 + 8) % 24));

/** When the kitchen cooks, in minutes from now. It stops while the guest chooses: for a break, or for today. */
export const KITCHEN_HOURS: Record<string, () => [from: number, to: number][]> = {
  'a break': () => [
    [-30, 1],
    [90, Math.max(91, hoursLeftToday() * 60)],
  ],
  'last orders': () => [[-30, 1]],
};

const pick = (settings: Settings, isWanted: (name: string) => boolean, begin = '') =>
  Object.fromEntries(
    Object.entries(settings).flatMap(([name, value]) =>
      isWanted(name) ? [[name.slice(begin.length), value]] : [],
    ),
  );

/** A copy of a store that is arranged so. */
export function openStore(request: APIRequestContext, { place, settings, hours }: Plan): Promise<number> {
  const ofMenu = (name: string) => name.startsWith('menu.');
  const ofStore = (name: string) => !ofMenu(name) && !OF_BRAND.test(name);
  const { periods, menu } = hours ? servedFromNow(...KITCHEN_HOURS[hours]()) : {};
  const later = hours && {
    ...{ periods, openings: { always: true }, features: ['checkout', 'takeaway-advance-order'] },
  };
  return ownStore(request, 'upSellItemPopup' in settings ? SUGGESTS_DISHES : place.storeId, {
    ...later,
    ...('checkItemMin' in settings && { items: { [AT_LEAST_TWO]: { min: 2 } } }),
    ...('showPickupMethodFirst' in settings && { location: { pickupMethod: ['instore', 'curbside'] } }),
    menu: {
      ...menu,
      settings: pick(settings, ofMenu, 'menu.'),
      config: {
        ...{ showItemRemark: true, enableStoreLevelAdvanceOrder: !!hours, advanceTakeawayDays: 5 },
        ...pick(settings, ofStore),
      },
    },
  });
}

/** What no store has for itself comes with the app's start. */
export async function arrangeBrand(page: Page, settings: Settings): Promise<void> {
  const own = pick(settings, (name) => OF_BRAND.test(name));
  if (!Object.keys(own).length) return;
  await page.context().route('**/asset/init.json*', async (route) => {
    const response = await route.fetch({ maxRetries: 2 });
    const json = await response.json();
    Object.assign(json.data.context.config.data, own);
    await route.fulfill({ response, json });
  });
}
