import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';
import { type AnimationOptions, AnimationPlayerDirective } from './animation-player.directive';

/** An animation in a box of fixed size, with a picture in its place until it is ready. */
@Component({
  selector: 'app-animation',
  imports: [AnimationPlayerDirective, ImgComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '[style.width.px]': 'width()', '[style.height.px]': 'height()' },
  template: `
    @if (fallbackImgSrc() && !loaded()) {
      <app-img [src]="fallbackImgSrc()" [ratio]="width() / height()" />
    }
    <div
      class="size-full"
      [hidden]="!loaded()"
      [appAnimationPlayer]="playerOptions()"
      (animationCreated)="animationCreated.emit($event)"
      (dataReady)="loaded.set(true)"
    ></div>
  `,
})
export class AnimationComponent {
  readonly src = input('');
  readonly animationData = input<object>();
  readonly options = input<AnimationOptions>({});
  readonly fallbackImgSrc = input('');
  readonly height = input(500);
  readonly width = input(500);
  readonly animationCreated = output<AnimationItem>();
  readonly loaded = signal(false);

  protected readonly playerOptions = computed(() => ({
    ...this.options(),
    path: this.src(),
    animationData: this.animationData(),
  }));
}
