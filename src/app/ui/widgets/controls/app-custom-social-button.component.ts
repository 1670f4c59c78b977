import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { ThrottleClickDirective } from '../../behaviours/throttle-click.directive';

export interface SocialButton {
  title?: string;
  url?: string;
  /** "locateUs" leads to the brand's stores. A `url` goes first. */
  action?: string;
}

/** Outside links as a row of buttons. */
@Component({
  selector: 'app-app-custom-social-button',
  imports: [ThrottleClickDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block' },
  template: `
    @if (buttons()?.length) {
      <div class="flex flex-wrap justify-evenly gap-2">
        @for (button of buttons(); track $index) {
          <button type="button" class="ui-btn ui-btn-primary w-auto" (throttleClick)="clickedBtn(button)">
            {{ button.title }}
          </button>
        }
      </div>
    }
  `,
})
export class AppCustomSocialButtonComponent {
  readonly buttons = input<readonly SocialButton[] | null>();

  private readonly routingService = inject(RoutingService);
  private readonly context = inject(AppContext);

  protected clickedBtn({ url, action }: SocialButton): void {
    if (url) this.routingService.openExternalUrl(url);
    else if (action === 'locateUs') {
      // Named although empty: that takes an earlier page's values out of the query.
      const params = { back: undefined, state: undefined };
      this.routingService.navigateByUrl(`/app/stores/brand/${this.context.brandId}`, location.href, params);
    }
  }
}
