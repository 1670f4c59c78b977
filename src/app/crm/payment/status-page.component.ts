import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseCrmPage } from '../shell/base-crm-page';

/** Tells how a payment on a gateway's page has ended. */
@Component({
  selector: 'app-status-page',
  imports: [TranslatePipe],
  host: { class: 'ui-page' },
  template: `
    @let status = params().get('status');
    @if (status === 'success' || status === 'failed') {
      <div
        class="flex flex-1 flex-col items-center justify-center gap-8 bg-(--P) p-6 text-center text-(--PC)"
      >
        <svg class="size-32" viewBox="0 0 64 64" aria-hidden="true">
          <circle cx="32" cy="32" r="29" pathLength="1" />
          @if (status === 'success') {
            <path d="m19 33 9 9 17-19" pathLength="1" />
          } @else {
            <path d="m22 22 20 20" pathLength="1" />
            <path class="second" d="M42 22 22 42" pathLength="1" />
          }
        </svg>
        <h1 class="text-xl font-semibold">
          {{
            (status === 'success'
              ? 'crm.payment.status.payment-success'
              : 'crm.payment.status.payment-failed'
            ) | translate
          }}
        </h1>
        <button type="button" class="ui-btn ui-btn-secondary" (click)="routingService.goMembership()">
          {{ 'crm.payment.status.go-to-membership-page' | translate }}
        </button>
      </div>
    }
  `,
  styles: `
    svg > * {
      fill: none;
      stroke: currentColor;
      stroke-width: 3;
      stroke-linecap: round;
      stroke-dasharray: 1 2;
      animation: draw 1s 1.5s cubic-bezier(0.175, 0.885, 0.32, 1.275) backwards;
      @media (prefers-reduced-motion) {
        animation-name: none;
      }
    }
    svg > circle {
      animation-delay: 0.5s;
    }
    svg > .second {
      animation-delay: 2s;
    }
    @keyframes draw {
      from {
        stroke-dashoffset: 1.1;
      }
    }
  `,
})
export default class StatusPageComponent extends BaseCrmPage {
  protected readonly params = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
}
