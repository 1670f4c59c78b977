import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Data } from '../../model/data';
import { Item } from '../../model/items/item';
import { Menu, Store } from '../../model/store/store';
import { InventoryManager } from './inventory-manager';
import { InventoryService } from './inventory.service';

const item = (fields: object) => Data.toData(Item, fields);

it.each([
  [{ B1: 0 }, { backendId: 'B1' }, 1, true],
  [{ B1: 0 }, { backendId: 'B2', id: 'B1' }, 1, true],
  [{ B1: 0 }, { backendId: 'B2' }, 1, false],
  [{ 7: 3 }, { id: 7 }, 3, false],
  [{ 7: 3 }, { id: 7 }, 4, true],
  [{ 7: -999 }, { id: 7 }, 1, false],
  [{ 7: -1000 }, { id: 7 }, 1, true],
  [{}, { inventory: 0 }, 1, true],
])('stock %j, item %j, wanted %i: sold out %s', (inventory, fields, wanted, soldOut) => {
  const manager = new InventoryManager();
  manager.set(inventory, 1);
  expect(manager.isSoldout(item(fields), wanted)).toBe(soldOut);
});

it('a late answer for the store before does not reach the next one', () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService()],
  });
  const service = TestBed.inject(InventoryService);
  const http = TestBed.inject(HttpTestingController);
  const menu = Data.toData(Menu, { settings: { inventory: 'server' } });
  const store = (id: number) => Data.toData(Store, { id, menu });
  const request = (id: number) => http.expectOne(({ params }) => params.get('storeId') === `${id}`);
  const listen = (id: number) => {
    service.listen(store(id), menu);
    return request(id);
  };
  const former = listen(1);
  const current = listen(2);
  expect(former.cancelled).toBe(true);
  const inStock = () => TestBed.inject(InventoryManager).inventory;
  current.flush({ data: { inventory: { 7: 0 } } });
  expect(inStock()).toEqual({ 7: 0 });

  service.renew(store(2)).subscribe();
  // This one's stock is followed.
  service.listen(store(3), new Menu());
  request(2).flush({ data: { inventory: { 7: 0 } } });
  expect(inStock()).toEqual({});
});
