import { Directive } from '@angular/core';

/**
 * Tells analytics of an item that the guest has seen. Its card has the item's place in `parentItems` as its id and the category's
 * place in `availableCategories` as `data-cat-id`.
 */
@Directive({ selector: '[isItemVisible]' })
export class IsItemVisibleDirective {}
