import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { makeStore, menuOf } from '../../../testing/make-store';
import { startOrder } from '../../../testing/start-order';
import { Data, type Json } from '../../model/data';
import type { ItemGroup } from '../../model/items/item';
import { Order } from '../../model/order/order';
import type { Store } from '../../model/store/store';
import { tapChoice } from '../cart/set-choices';
import { ModifierBuilder } from './modifier-builder';
import { ModifierService } from './modifier.service';
import { OrderItemBuilder } from './order-item-builder';
import { restorePickedUnits } from './picked-units';
import type { StoreOrderManager } from './store-order-manager';

/** The same numbers from 0 to `most` for the same seed. */
function dice(seed: number): (most: number) => number {
  return (most) => {
    seed = (Math.imul(seed, 1_103_515_245) + 12_345) >>> 0;
    return Math.floor((seed / 2 ** 32) * (most + 1));
  };
}

/** Two groups of modifiers and one of a set, in which some things are included, and some of those can be left out. */
function randomStore(roll: (most: number) => number): Store {
  const group = (id: number): Json => {
    const max = 1 + roll(3);
    const items: Json[] = [1, 2, 3].map((at) => ({
      id: id + at,
      name: `${id + at}`,
      price: at,
      min: 0,
      max: 3,
    }));
    items[0]['baseQty'] = roll(max > 1 ? 2 : 1);
    items[1]['baseQty'] = max > 2 ? roll(1) : 0;
    if (roll(1)) items[0]['absentId'] = id + 3;
    return { id, name: `${id}`, min: roll(1), max, repeat: !!roll(1), items };
  };
  const groups = [20, 30, 40].map(group);
  Object.assign((groups[2]['items'] as Json[])[2], { mgroupIds: [30] });
  return makeStore(menuOf([{ price: 10, mgroupIds: [20, 30], groupIds: [40] }], { groups }));
}

/** A guest taps here and there until the dish has what it asks for. */
function orderSomething(manager: StoreOrderManager, roll: (most: number) => number): void {
  const { store } = manager;
  const rules = TestBed.inject(ModifierService);
  const { c, ig, i } = manager.reverseLookupItem(100)!;
  const builder = new OrderItemBuilder(store);
  builder.setOriginGroups(ig, i);
  builder.setCategory(c);
  builder.setItem(ig, i, 0);
  const [choices] = i.groups;
  for (let tap = 0; tap < 3 || !builder.isGroupCompleted(choices); tap++)
    tapChoice(builder, choices.items[roll(2)], choices, false);

  const modifiers = new ModifierBuilder(store, builder.build()!);
  for (let tap = 0; tap < 12 || !rules.isCompleted(modifiers.items, modifiers); tap++) {
    const item = modifiers.items[roll(modifiers.items.length - 1)];
    const group = item.mgroups![roll(item.mgroups!.length - 1)];
    const change = roll(2) ? 'itemClicked' : 'minusClicked';
    rules[change](modifiers, item, group, group.items[roll(2)]);
  }
  manager.addOrderItem(modifiers.build());
}

const post = (manager: StoreOrderManager): Json =>
  JSON.parse(JSON.stringify(Order.toOrderData(manager.order!, true))) as Json;

/** What the kitchen and the till go by. A group from which nothing is listed says as much as none. */
const contentOf = (posted: Json): unknown =>
  JSON.parse(JSON.stringify(posted), (key, value: unknown) => {
    if (key === 'addtime' || key === 'uuid') return undefined;
    return key === 'groups' ? (value as ItemGroup[]).filter(({ items }) => items.length) : value;
  });

describe('a placed order', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  it('that is repeated costs the same and is posted the same, whatever the menu includes', () => {
    for (let seed = 1; seed <= 300; seed++) {
      const roll = dice(seed);
      const manager = startOrder(randomStore(roll));
      orderSomething(manager, roll);
      const placed = post(manager);

      const order = Data.toData(Order, structuredClone(placed));
      restorePickedUnits(manager.store.menu!, order);
      const again = startOrder(manager.store);
      again.reconstructOrder(order);
      expect(contentOf(post(again)), `seed ${seed}`).toEqual(contentOf(placed));
    }
  });
});
