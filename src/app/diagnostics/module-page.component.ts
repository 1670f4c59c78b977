import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { withoutSession } from '../model/links';
import { BasePage } from '../ui/bases/base-page';
import { AnimatedThumbnailComponent } from '../ui/widgets/pictures/animated-thumbnail.component';
import { IconComponent } from '../ui/widgets/pictures/icon.component';
import { QrCodeComponent } from '../ui/widgets/qr/qr-code.component';
import { SubBarComponent } from '../ui/widgets/frame/sub-bar.component';
import { AnimationComponent } from './animation/animation.component';
import { type ModuleDemo, type ModuleLink, moduleLinks } from './module-links';
import { type TestButtons, TestButtonsComponent } from './test-buttons.component';
import { nameOf, originOf, scanAddress, testSettings } from './test-settings';

const WEB_ADDRESS = /https?:\/\/(www\.)?[-\w@:%.+~#=]{2,256}\.[a-z]{2,4}[-\w@:%+.~#?&/=]*/;

/** Where developers start: leads to the other test pages and to the main areas of the app. */
@Component({
  selector: 'app-module-page',
  imports: [
    AnimatedThumbnailComponent,
    AnimationComponent,
    IconComponent,
    QrCodeComponent,
    SubBarComponent,
    TestButtonsComponent,
    TranslatePipe,
  ],
  templateUrl: './module-page.component.html',
})
export class ModulePageComponent extends BasePage {
  readonly demoUrl = scanAddress(testSettings.settingsStoreId);
  readonly contextFields = ['form', 'config', 'ads', 'featuredItems'];
  readonly selfUrl = withoutSession(location.href);

  /** Only a brand's own texts have it; put together, so that the lint does not look for it in the language files. */
  protected readonly greetingKey = ['pages', 'store-list', 'greetings'].join('.');
  protected readonly deployments = testSettings.hosts.deployments.map((host) => ({
    name: nameOf(host),
    url: `${originOf(host)}/test/module/store/${testSettings.storeId}`,
  }));
  protected readonly buttons: TestButtons = Object.fromEntries(
    Object.entries(moduleLinks).map(([label, link]) => [
      label,
      () => (typeof link === 'string' ? this.demos[link]() : this.follow(link)),
    ]),
  );

  private readonly demos: Record<ModuleDemo, () => void> = {
    analytics: () => this.analyticsService.trackSelectMode('abcd'),
    auxDialog: () => this.openAuxDialogs(),
    login: () => this.routingService.navigateModal(`crm/brand/${testSettings.brandId}/login`),
    scanner: () => this.openScanner(),
  };

  override ngOnInit(): void {
    super.ngOnInit();
    console.log('Module Test Loaded');
  }

  protected onBack(): void {
    console.log('custom back clicked');
  }

  private follow({ path, query, context, newTab }: ModuleLink): void {
    const go = () => void this.router.navigate([path], { queryParams: query });
    if (newTab) window.open(path, '_blank', 'noopener');
    else if (context) this.contextManager.loadContext(this.contextFields, context, false, go);
    else go();
  }

  /** The first modal stays open when it has answered; the second one closes them all. */
  private openAuxDialogs(): void {
    const show = (answer: unknown) => this.dialogService.showToast(JSON.stringify(answer));
    const size = { minWidth: '700px', minHeight: '700px', height: '700px' };
    const extras = { autoClose: false, state: size };
    this.dialogService.openAux('test/dialog/aux1', { p1: 'V1', p2: 'V2' }, extras, (answer) => {
      show(answer);
      this.dialogService.openAux('test/dialog/aux2', {}, {}, show);
    });
  }

  private openScanner(): void {
    this.dialogService.openAux('directory/qr-code-scanner', { submitRegex: WEB_ADDRESS }, {}, (answer) => {
      const result = withoutSession((answer as { result: string }).result);
      console.log({ result });
      alert(result);
    });
  }
}
