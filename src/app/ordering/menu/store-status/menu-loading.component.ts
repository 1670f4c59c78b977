import {
  ChangeDetectionStrategy,
  Component,
  OnChanges,
  OnDestroy,
  OnInit,
  SimpleChanges,
  booleanAttribute,
  input,
  output,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Fills the page while the menu is loading, and offers to try again when that takes too long. */
@Component({
  selector: 'app-menu-loading',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex h-full flex-col items-center justify-center gap-4', role: 'status' },
  template: `
    @if (timeouted()) {
      <button type="button" class="ui-btn ui-btn-primary w-auto" (click)="reloadClicked()">
        {{ 'byod.components.menu-loading.reload' | translate }}
      </button>
    } @else {
      <div class="ui-spinner"></div>
      <p class="text-ink-soft">{{ 'byod.components.menu-loading.menu-loading' | translate }}</p>
    }
  `,
})
export class MenuLoadingComponent implements OnInit, OnChanges, OnDestroy {
  /** Seconds until the guest can load again. */
  readonly timeout = input(30);
  readonly loading = input(false, { transform: booleanAttribute });
  readonly reload = output<object>();

  protected readonly timeouted = signal(false);
  private timer?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    this.restart();
  }

  ngOnChanges({ loading }: SimpleChanges): void {
    if (loading?.currentValue) this.restart();
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  reloadClicked(): void {
    this.reload.emit({});
    this.restart();
  }

  private restart(): void {
    clearTimeout(this.timer);
    this.timeouted.set(false);
    this.timer = setTimeout(() => this.timeouted.set(true), this.timeout() * 1000);
  }
}
