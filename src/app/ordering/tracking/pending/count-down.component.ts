import { ChangeDetectionStrategy, Component, type OnInit, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EverySecond } from './every-second';

@Component({
  selector: 'app-count-down',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block tabular-nums', role: 'timer' },
  template: `
    @if (label(); as left) {
      {{ left.minutes }}{{ 'global.m' | translate }}: {{ left.seconds }}{{ 'global.s' | translate }}
    }
  `,
})
export class CountDownComponent implements OnInit {
  /** Minutes; read once. */
  readonly time = input(0);
  readonly hiddenWhenStop = input(true);
  /* eslint-disable @angular-eslint/no-output-native */
  readonly start = output();
  /** The seconds that are left. */
  readonly change = output<number>();
  readonly stop = output();
  /* eslint-enable @angular-eslint/no-output-native */

  protected readonly label = signal<{ minutes: number; seconds: number } | null>(null);
  private readonly clock = new EverySecond();

  ngOnInit(): void {
    const duration = Math.round(this.time() * 60);
    if (!duration) return;
    this.start.emit();
    // The first tick shows the whole time.
    this.clock.start((passed) => this.show(Math.max(0, duration - passed + 1)));
  }

  private show(left: number): void {
    const isHidden = !left && this.hiddenWhenStop();
    this.label.set(isHidden ? null : { minutes: Math.floor(left / 60), seconds: left % 60 });
    if (!left) {
      this.clock.stop();
      this.stop.emit();
    }
    this.change.emit(left);
  }
}
