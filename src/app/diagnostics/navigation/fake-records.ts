import { testSettings } from '../test-settings';

const { storeId, menu, offerId } = testSettings;

export const fakeOrder = {
  storeId,
  type: 'byod',
  status: 'received',
  paid: true,
  total: 10,
  grandTotal: 10,
  orderitems: [
    {
      quantity: 1,
      total: 10,
      itemIds: [menu.plainId],
      categoryId: menu.categoryId,
      category: { id: menu.categoryId },
      groups: [{ id: menu.groupId, min: 1, max: 1, items: [{ id: menu.plainId, price: 10, quantity: 1 }] }],
    },
  ],
};

export const fakeItem = {
  class: 'Item',
  id: menu.searchId,
  storeId,
  price: 10,
  published: true,
  suspended: false,
  inventory: -1,
  groups: [],
  variations: [],
};

export const fakeOffer = { id: offerId, type: 'welcome', reward: { itemIds: [menu.plainId] } };
