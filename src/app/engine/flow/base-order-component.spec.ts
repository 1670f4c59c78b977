import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../testing/enter-store';
import { OrderItem } from '../../model/items/order-item';
import type { Order } from '../../model/order/order';
import { NavBarService } from '../../ui/services/nav-bar.service';
import { BaseOrderComponent } from './base-order-component';

@Component({ template: '' })
class TotalComponent extends BaseOrderComponent {}

describe('BaseOrderComponent', () => {
  const lines = [
    { quantity: 2, total: 3, categoryType: 'accessory' },
    { quantity: 1, total: 4, categoryType: 'unlockItem' },
    { quantity: 1, total: 20 },
  ].map((fields) => Object.assign(new OrderItem(), fields));

  it.each([
    ['without unlocked items and accessories', false, { total: 30, orderitems: lines }, 20],
    [
      'of a food court without unlocked items',
      true,
      { total: 30, orderitems: [], subs: [{ orderitems: lines }] },
      26,
    ],
    ['of nothing without an order', false, null, 0],
  ])('shows the total %s', (_case, multi, order, expected) => {
    const { orderManager } = enterStore([]);
    Object.assign(orderManager, { multi, order: order as Order | null });
    expect(TestBed.createComponent(TotalComponent).componentInstance.getDisplayTotal()).toBe(expected);
    expect(TestBed.inject(NavBarService).totalPrice).toBe(expected);
  });
});
