import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ModifierService } from '../../../engine/order/modifier.service';
import { Item } from '../../../model/items/item';
import { dishParts } from '../widgets/dish-parts';
import { BaseModifierItemSelectComponent, type ModifierEntry } from './base-modifier-item-select';
import { ModifierMinusComponent } from './modifier-minus.component';

/** The modifiers of one group as chips; for guests who only browse, as a plain list. */
@Component({
  selector: 'app-mitem-select-chips',
  imports: [ModifierMinusComponent, dishParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex flex-col gap-2' },
  templateUrl: './mitem-select-chips.component.html',
})
export class MitemSelectChipsComponent extends BaseModifierItemSelectComponent {
  private readonly rules = inject(ModifierService);

  protected readonly wholeGroup = computed(() => this.rules.classify(this.mgroup().items, 'mgroup'));

  /** By the device's clock. */
  isShowItem(modifier: Item): boolean {
    return Item.isPublished(modifier, Date.now());
  }

  /** By the server's clock. */
  isMitemOnSchedule({ start, end }: Item): boolean {
    const now = this.timeService.getTime();
    return !start || !end || (start < now && now < end);
  }

  /** There can be more of it, or none. */
  protected canCount({ modifier, isCounted }: ModifierEntry): boolean {
    const canChange = (modifier.max ?? 0) > modifier.baseQty || !!modifier.absentId;
    return isCounted && (this.mgroup().repeat || canChange);
  }

  /** Also on an included modifier that can be left out: there is no other way to order the dish without it. */
  protected showsCount(entry: ModifierEntry): boolean {
    return this.canCount(entry) && (entry.isSelected || entry.canMinus);
  }

  protected override isOffered(modifier: Item): boolean {
    return super.isOffered(modifier) && this.isShowItem(modifier) && this.isMitemOnSchedule(modifier);
  }
}
