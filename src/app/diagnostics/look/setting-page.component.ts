import { Component, inject } from '@angular/core';
import { OrderContextManager } from '../../engine/store-entry/order-context-manager';
import type { Settings } from '../../core/config/settings';
import { isPlainId } from '../../core/platform/outside-links';
import { BasePage } from '../../ui/bases/base-page';
import { MaskedJsonPipe } from '../masked-json';
import { type TestButtons, TestButtonsComponent } from '../test-buttons.component';

/** Reads the merged settings, before and after a store's menu has brought its own. */
@Component({
  selector: 'app-setting-page',
  imports: [MaskedJsonPipe, TestButtonsComponent],
  template: `
    <main class="test-sheet">
      <app-test-buttons [buttons]="buttons" />
      <p>
        Call getSetting(pathname, defaultValue (optional)) to get setting of any kind. Alternatively you can
        call SettingManager.get().
      </p>
      <h1>Examples:</h1>
      <pre class="font-semibold">PATH : VALUE</pre>
      @for (path of paths; track path) {
        <pre>{{ path }} : {{ read(path) | maskedJson }}</pre>
      }
      <pre>fake.path : {{ read('fake.path', 'defaultValueString') | maskedJson }}</pre>
    </main>
  `,
})
export class SettingPageComponent extends BasePage {
  readonly storeId: string = this.navParams.get('storeId');

  protected readonly paths = [
    'brand.features',
    'basic.email',
    'basic.callNoFormat',
    'form.searchFields[0].input',
    'menu.catLayout',
  ];
  protected readonly buttons: TestButtons = {
    [`Get Menu ${this.storeId}`]: () => this.loadMenu(),
    'DEBUG Merged Settings': () => {
      console.log('test');
      console.log('merged setting', this.settingManager.merged);
    },
  };

  private readonly orderContextManager = inject(OrderContextManager);

  /** Any path, also one that is no setting. */
  protected read(path: string, defaultValue?: string): unknown {
    return this.getSetting(path as keyof Settings, defaultValue as never);
  }

  private loadMenu(): void {
    if (!isPlainId(this.storeId)) return;
    this.orderContextManager
      .getMenu(this.storeId, 'takeaway')
      .subscribe({ next: () => console.log('DONE FETCH MENU'), error: () => undefined });
  }
}
