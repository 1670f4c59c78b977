import { Component, type OnInit } from '@angular/core';
import { SanitizePipe } from '../../ui/formatters/sanitize.pipe';
import { AppNavBarComponent } from '../../ui/widgets/nav-bar/app-nav-bar.component';
import { BaseCrmPage } from '../shell/base-crm-page';

interface WebviewState {
  params?: { title?: string; link?: string };
}

/** A page of the brand's own site in a frame. Its address comes from the history state only, which no link can set. */
@Component({
  selector: 'app-webview-page',
  imports: [AppNavBarComponent, SanitizePipe],
  host: { class: 'ui-page bg-surface' },
  template: `
    <app-nav-bar role="banner" back noService [logo]="false" [title]="title">
      <h1 left class="truncate px-2 text-lg font-semibold">{{ title }}</h1>
    </app-nav-bar>
    <main class="min-h-0 flex-1">
      @if (link) {
        <iframe
          class="block size-full"
          sandbox="allow-forms allow-popups allow-same-origin allow-scripts"
          [title]="title"
          [src]="link | sanitize"
        ></iframe>
      }
    </main>
  `,
})
export default class WebviewPageComponent extends BaseCrmPage implements OnInit {
  private readonly state = (this.router.currentNavigation()?.extras.state ??
    this.routerLoc.getState()) as WebviewState | null;

  protected readonly title = this.state?.params?.title ?? '';
  protected readonly link = secureLink(this.state?.params?.link);

  override ngOnInit(): void {
    super.ngOnInit();
    if (!this.link) this.coreRoutingService.afterStep(0, () => this.back());
  }
}

/** Only https, or a page of the site that serves the app. */
function secureLink(link: string | undefined): string | undefined {
  if (!link) return undefined;
  try {
    const { protocol, host, href } = new URL(link, document.baseURI);
    return protocol === 'https:' || (protocol === location.protocol && host === location.host)
      ? href
      : undefined;
  } catch {
    return undefined;
  }
}
