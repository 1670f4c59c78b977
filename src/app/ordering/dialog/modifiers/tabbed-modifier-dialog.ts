import { Directive, afterNextRender, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ModifierBuilder } from '../../../engine/order/modifier-builder';
import type { ItemGroup } from '../../../model/items/item';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { ThrottleClickDirective } from '../../../ui/behaviours/throttle-click.directive';
import { LocaleStringPipe } from '../../../ui/formatters/locale-string.pipe';
import { SubBarComponent } from '../../../ui/widgets/frame/sub-bar.component';
import { TabStripComponent } from '../../menu/selectors/tab-strip.component';
import { BaseModifierDialog } from './base-modifier-dialog';
import { ItemModifiersComponent } from './item-modifiers.component';
import { ModifierGroupComponent } from './modifier-group.component';

/** What the shared template uses. */
export const tabbedDialogImports = [
  ItemModifiersComponent,
  LocaleStringPipe,
  ModifierGroupComponent,
  SubBarComponent,
  TabStripComponent,
  ThrottleClickDirective,
  TranslatePipe,
] as const;

/** The modifiers of items in one group of a set, with a tab for each unit. Closing it answers an empty record. */
@Directive({ host: { class: 'ui-page bg-surface' } })
export abstract class TabbedModifierDialog extends BaseModifierDialog {
  protected abstract readonly picker: 'chips' | 'list';

  protected readonly itemGroup = this.input['group'] as ItemGroup;
  protected readonly answer = new AnswerOnce();
  protected readonly selectedTab = signal(0);
  protected showsTitle = true;
  protected showsPath = false;

  protected abstract buildAnswer(builder: ModifierBuilder): object;

  selectTab(index: number): void {
    this.stopShaking();
    this.selectedTab.set(index);
  }

  confirmClicked(): void {
    if (!this.isCompleted()) this.showOpenGroup();
    else if (this.mdBuilder && !this.answer.isGiven) this.answer.give(this.buildAnswer(this.mdBuilder));
  }

  private showOpenGroup(): void {
    const open = this.findOpenGroup();
    if (!open) return;
    this.selectTab(open.itemIndex);
    // Every tab numbers its sections from 0, and only the open one is drawn.
    afterNextRender(() => this.showSection(open.groupIndex), { injector: this.injector });
    if (this.picker === 'chips') this.shake(open.groupIndex);
  }
}
