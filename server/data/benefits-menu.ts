import { marinaMenu } from './marina-menu';
import type { MenuBuilder } from './menu-builder';

/** Marina's menu with what two codes and two sums unlock. */
export function benefitsMenu(storeId: number): MenuBuilder {
  const menu = marinaMenu(storeId);
  menu.unlock(
    ['A free dessert', '免費甜品', 'デザート無料'],
    { code: 'DESSERT' },
    {
      category: menu.unlockable(
        ['Your dessert', '自選甜品', 'デザートを選ぶ'],
        [
          { name: ['Vanilla Soft Serve', '雲呢拿軟雪糕', 'バニラソフト'], emoji: '🍦' },
          { name: ['Chocolate Cookie', '朱古力曲奇', 'チョコクッキー'], emoji: '🍪' },
          { name: ['Apple Pie', '蘋果批', 'アップルパイ'], emoji: '🥧', price: 1 },
        ],
        { min: 1 },
      ),
    },
  );
  menu.unlock(
    ['A free tea', '免費茶飲', 'お茶無料'],
    { code: 'TEA' },
    { dish: { name: ['Jasmine Tea', '茉莉花茶', 'ジャスミン茶'], emoji: '🍵' } },
  );
  menu.unlock(
    ['A free side from $30', '滿 $30 送小食', '$30以上で小皿無料'],
    { amount: 30 },
    { dish: { name: ['Pickled Cucumber', '醃青瓜', 'きゅうりの浅漬け'], emoji: '🥒' } },
  );
  menu.unlock(
    ['A treat from $50', '滿 $50 送驚喜', '$50以上でおまけ'],
    { amount: 50 },
    {
      category: menu.unlockable(
        ['Your treat', '自選驚喜', 'おまけを選ぶ'],
        [
          { name: ['Fortune Cookie', '幸運曲奇', 'フォーチュンクッキー'], emoji: '🥠' },
          { name: ['Rice Cracker', '米餅', 'せんべい'], emoji: '🍘' },
        ],
      ),
    },
  );
  return menu;
}
