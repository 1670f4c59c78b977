import { Directive, ElementRef, NgZone, effect, inject, input, output } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { loadAnimationFile, playerFactory } from './player';

export interface AnimationOptions {
  path?: string;
  /** Goes before `path`. */
  animationData?: object;
  loop?: boolean;
  autoplay?: boolean;
}

/** Plays an animation in its element. */
@Directive({ selector: '[appAnimationPlayer]' })
export class AnimationPlayerDirective {
  readonly appAnimationPlayer = input.required<AnimationOptions>();
  readonly animationCreated = output<AnimationItem>();
  readonly dataReady = output();

  private readonly container = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  constructor() {
    effect((onCleanup) => {
      const options = this.appAnimationPlayer();
      const ended = new AbortController();
      onCleanup(() => ended.abort());
      // Inside the zone every frame would have the page checked.
      void this.zone.runOutsideAngular(() => this.play(options, ended.signal).catch(logError));
    });
  }

  private async play(
    { path, animationData, ...options }: AnimationOptions,
    ended: AbortSignal,
  ): Promise<void> {
    const source = animationData ?? (path && loadAnimationFile(path));
    if (!source) return;
    const [player, data] = await Promise.all([playerFactory(), source]);
    if (ended.aborted) return;
    // The player writes into the data that it is given.
    const animation = player.loadAnimation({
      ...options,
      container: this.container,
      animationData: structuredClone(data),
    });
    ended.addEventListener('abort', () => animation.destroy());
    animation.addEventListener('error', logError);
    animation.addEventListener('DOMLoaded', () => this.zone.run(() => this.dataReady.emit()));
    this.zone.run(() => this.animationCreated.emit(animation));
  }
}

function logError(error: unknown): void {
  console.error('ERROR', error);
}
