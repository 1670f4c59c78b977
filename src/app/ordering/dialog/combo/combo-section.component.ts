import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import type { Item, ItemGroup } from '../../../model/items/item';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { GroupRuleComponent } from '../widgets/group-rule.component';
import { ModifierButtonComponent } from '../widgets/modifier-button.component';

/** How one group stands in the set that is being built. */
export interface ComboSection {
  group: ItemGroup;
  isAutoPickup: boolean;
  isNoNeed: boolean;
  /** Each once, in the menu's order. */
  selectedItems: Item[];
  weight: number;
  isCountCompleted: boolean;
  hasModifier: boolean;
  isModifierCompleted: boolean;
  hasMessage: boolean;
}

let sectionCount = 0;

/** One group of the one-page dialog: a header that stays in view, and the list, which is the content. */
@Component({
  selector: 'app-combo-section',
  imports: [GroupRuleComponent, ModifierButtonComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    class: 'block border-t border-line outline-none',
    role: 'group',
    tabindex: '-1',
    '[attr.aria-label]': 'section().group.lookup("name")',
    '[attr.aria-describedby]': 'ruleId',
  },
  templateUrl: './combo-section.component.html',
})
export class ComboSectionComponent {
  readonly section = input.required<ComboSection>();
  readonly collapsibleMode = input(false);
  readonly isOpen = input(true);
  readonly countsWeight = input(false);
  readonly expandClicked = output();
  readonly modifierClicked = output();
  readonly messageClicked = output();

  protected readonly context = inject(AppContext);
  protected readonly ruleId = `section-rule-${sectionCount++}`;
  protected readonly hideIgName = inject(SettingManager).get('menu.hideIgName', false);
}
