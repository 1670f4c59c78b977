/*
 * Plans a row of stores for trying out the dialog in which a guest picks the options of a dish.
 * Each plan passes through withDialogs and then studio, which fills in the address, place and
 * modes that it leaves out. The plans hold menu functions, not menus; store() in stores.ts calls
 * them when a store is first asked for. What has no field of its own in a plan, such as themes or
 * coupon templates, travels in changes.
 */
import { picture } from '../../pictures';
import { choicesMenu, giftMenu, limitedMenu, weighedMenu } from '../choices-menu';
import { longChoicesMenu } from '../menus';
import type { StorePlan } from '../store-plan';
import { texts, type Texts } from '../texts';
import { studio } from './studio';

/** Here every dish opens its dialog. */
function withDialogs(id: number, name: string, plan: Partial<StorePlan>): StorePlan {
  // Settings are merged after the plan, whose own settings would otherwise replace the whole
  // object and lose quickAlacarte: false, leaving the true that store() sets. The menu may be
  // replaced, as 333 does with weighedMenu.
  return studio(id, name, {
    menu: choicesMenu,
    ...plan,
    settings: { quickAlacarte: false, ...plan.settings },
  });
}

/**
 * One wide picture fills both image slots, so the two can't drift apart.
 */
function giftCard(id: number, name: Texts, emoji: string, ground: string) {
  const design = picture(emoji, ground, 'wide');
  return { id, ...texts('name', name), images: { default: design, giftCardDesign: design } };
}

/** Stores 330 to 349: the item dialogs. */
export const choiceStores: StorePlan[] = [
  withDialogs(330, 'your way', {
    settings: { enableSearch: true },
    config: { showItemRemark: true },
    // For the dishes without a picture
    changes: { themes: { byod: { 'item-fb': [picture('🍽️', 'f4e3c8')] } } },
  }),
  withDialogs(331, 'folding sets', {
    config: { singlePageComboCollapsible: true, showComboSubItemImage: true, comboStepsShowList: true },
  }),
  withDialogs(332, 'ready-made choices', {
    settings: { autoPickup: true, preselectItem: true, alwaysPromptModifier: true },
    config: { groupCombo: true },
  }),
  withDialogs(333, 'by weight', { menu: weighedMenu, settings: { itemCountType: 'weighting' } }),
  withDialogs(334, 'least and most', {
    menu: limitedMenu,
    config: { checkItemMin: true, checkItemMax: true },
  }),
  withDialogs(335, 'few words', {
    settings: { hideZeroItemPrice: true, hideIgName: true, hideModIgName: true },
    config: {
      isItemTagImage: true,
      comboStepsShowGrid3: true,
      singlePageComboCollapsible: true,
      defaultCollapseAllSubItemGroup: true,
    },
  }),
  withDialogs(338, 'e-gifts', {
    menu: giftMenu,
    modes: ['web', 'takeaway'],
    features: ['coupon-customize-recipient'],
    changes: {
      couponTemplates: [
        giftCard(1, ['Happy Birthday', '生日快樂', 'お誕生日おめでとう'], '🎈🎂🎉', 'f9d9d6'),
        giftCard(2, ['Thank You', '謝謝您', 'ありがとう'], '🌷💐🌼', 'd9efd0'),
      ],
    },
  }),
  withDialogs(349, 'a thousand dishes', { menu: longChoicesMenu, settings: { enableSearch: true } }),
];
