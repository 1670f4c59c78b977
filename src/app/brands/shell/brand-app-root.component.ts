import {
  Component,
  type ElementRef,
  EnvironmentInjector,
  type OnInit,
  inject,
  runInInjectionContext,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, RouterOutlet } from '@angular/router';
import { provideAppDialogs } from '../../core/dialog/app-dialogs';
import { DialogService } from '../../core/dialog/dialog.service';
import { BaseTabBarPage } from '../../crm/home/app/base-tab-bar-page';
import { type Tab, TabBarComponent } from '../../ui/widgets/frame/tab-bar.component';
import { injectBrandShell } from './brand-shell';

/** Frame of every brand's pages, with the tab bar. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet, TabBarComponent],
  host: { class: 'ui-page' },
  template: `
    <div #pages class="ui-body"><router-outlet /></div>
    @if (displayNavbar && !keyboardOpened) {
      <app-tab-bar
        class="flex-none"
        enableClickAnimation
        [tabs]="tabs"
        [activeColor]="shell.activeColor ?? 'var(--P)'"
        (tabSelected)="onTabClicked($event)"
      />
    }
  `,
})
export default class BrandAppRootComponent extends BaseTabBarPage implements OnInit {
  protected readonly shell = injectBrandShell();

  private readonly injector = inject(EnvironmentInjector);
  private readonly pages = viewChild<ElementRef<HTMLElement>>('pages');
  private shown?: { path: string; level: number };

  constructor() {
    super();
    this.menuPath = this.shell.menuPath ?? this.menuPath;
    provideAppDialogs(inject(DialogService), this.injector);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd && !this.shell.noTransition) this.slide();
    });
  }

  ngOnInit(): void {
    this.memberContextManager.checkDeviceLogin();
    runInInjectionContext(this.injector, () => this.shell.onStart?.());
  }

  override onTabClicked(tab: Tab): void {
    const { openTab } = this.shell;
    const isOpened =
      openTab && runInInjectionContext(this.injector, () => openTab(this.navigationMenuService.getUrl(tab)));
    if (!isOpened) super.onTabClicked(tab);
  }

  /** A deeper page comes in from the right, a higher one from the left. Modals and queries move nothing. */
  private slide(): void {
    const before = this.shown;
    const [path] = this.routingService.getPrimaryPath().split('?');
    if (path === before?.path) return;
    this.shown = { path, level: this.getAnimationLevel() };
    const side = before ? Math.sign(this.shown.level - before.level) : 0;
    if (!side || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const frames = { translate: [`${side * 30}% 0`, '0 0'], opacity: [0, 1] };
    this.pages()?.nativeElement.animate(frames, { duration: 200, easing: 'ease-out' });
  }
}
