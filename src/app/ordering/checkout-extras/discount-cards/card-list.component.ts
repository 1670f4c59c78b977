/*
 * Gives the template of the plain layout its role choices, its text fields and the card numbers,
 * while the cards themselves stay in the injected CardForm. It provides no CardForm of its own, so
 * one has to come from an injector above it.
 */
import { Component, inject } from '@angular/core';
import { fieldParts } from '../../../ui/widgets/controls/field-parts';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { CardForm } from './card-form';
import { roleLabels, roles } from './role-entries';

/** The plain layout of the discount cards: one below the other, each with its role in a drop-down. */
@Component({
  selector: 'app-discount-card-list',
  imports: [fieldParts, screenParts],
  host: { class: 'block' },
  templateUrl: './card-list.component.html',
})
export class CardListComponent {
  protected readonly form = inject(CardForm);
  protected readonly roles = roles;
  protected readonly roleLabels = roleLabels;
  /**
   * "as const" keeps the names as the literals 'name' and 'number', which are also the keys of a
   * card's controls.
   */
  protected readonly fields = [
    { name: 'name', label: 'byod.dialogs.ph-discount-dialog.card-name' },
    { name: 'number', label: 'byod.dialogs.ph-discount-dialog.old-card-id' },
  ] as const;

  /**
   * Index 0 gives "01" and index 9 gives "10".
   */
  protected numberOf(index: number): string {
    return String(index + 1).padStart(2, '0');
  }
}
