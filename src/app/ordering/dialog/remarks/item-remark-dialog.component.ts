import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import type { Item } from '../../../model/items/item';
import { BasePage } from '../../../ui/bases/base-page';
import { AnswerOnce } from '../../../ui/behaviours/answer-once';
import { screenParts } from '../../../ui/widgets/screen-parts';

/** Asks for the lines that go with one item, such as the words on a cake. Answers the item that it was given, with them in `custom`. */
@Component({
  selector: 'app-item-remark-dialog',
  imports: [screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block h-full bg-surface' },
  template: `
    <form class="ui-page">
      <app-sub-bar
        class="border-b border-line"
        [title]="'byod.dialogs.item-remark.title' | translate"
        closeBackBehaviour
      />
      <div class="ui-body p-4">
        <div class="mx-auto flex max-w-100 flex-col gap-3">
          <div>
            <h2 class="text-xl font-semibold wrap-anywhere">{{ item | i18n: context.userLang }}</h2>
            <p class="text-sm text-ink-soft">{{ 'byod.dialogs.item-remark.hint' | translate }}</p>
          </div>
          @for (line of lineMsg; track $index) {
            <div class="ui-field-box relative h-12.5 bg-sunken pr-1">
              <input
                #field
                class="peer min-w-0 flex-1 self-stretch pt-4 outline-none"
                type="text"
                autocomplete="off"
                placeholder=" "
                [id]="'message-line-' + $index"
                [attr.maxlength]="item.messageMaxLength"
                [attr.enterkeyhint]="$last ? 'go' : null"
                [value]="line.message()"
                (input)="line.message.set(field.value)"
              />
              <label
                class="pointer-events-none absolute top-1 left-4 text-xs text-ink-soft transition-all peer-[:placeholder-shown:not(:focus)]:top-3 peer-[:placeholder-shown:not(:focus)]:text-base"
                [for]="field.id"
                >{{ 'byod.dialogs.item-remark.line' | translate: { n: $index + 1 } }}</label
              >
              @if (line.message()) {
                <button
                  appIconButton="clear"
                  size="16"
                  label="crm.login.clear"
                  (click)="line.message.set(''); field.focus()"
                ></button>
              }
            </div>
          }
        </div>
      </div>
      <footer class="ui-action-bar">
        <button
          type="submit"
          class="ui-btn ui-btn-primary"
          [disabled]="!isLineCompleted()"
          (throttleClick)="confirmClicked()"
        >
          {{ 'buttons.confirm' | translate }}
        </button>
      </footer>
    </form>
  `,
})
export class ItemRemarkDialogComponent extends BasePage {
  protected readonly item = this.navParams.get('data') as Item;
  protected readonly lineMsg = Array.from({ length: this.item.messageLimit ?? 0 }, (_, index) => ({
    message: signal(this.item.custom?.message?.[index] ?? ''),
  }));
  protected readonly isLineCompleted = computed(() => this.lineMsg.some(({ message }) => message()));
  private readonly answer = new AnswerOnce();

  protected confirmClicked(): void {
    if (this.answer.isGiven) return;
    this.item.custom = {
      message: this.lineMsg.map(({ message }) => message()).filter((text) => text.trim()),
    };
    this.answer.give(this.item);
  }
}
