import { Component } from '@angular/core';
import { BaseOrderPage } from '../../../engine/flow/base-order-page';

/** The member's favourite items beside the cart. */
@Component({ selector: 'app-favorite-item-page', template: '' })
export class FavoriteItemPageComponent extends BaseOrderPage {}
