import { Component, NgZone, inject } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { AppContainerLayoutComponent } from '../../ui/widgets/frame/app-container-layout.component';
import { ImgComponent } from '../../ui/widgets/pictures/img.component';
import { AnimationPlayerDirective } from './animation-player.directive';

@Component({
  selector: 'app-animation-tabbar-test-page',
  imports: [AnimationPlayerDirective, AppContainerLayoutComponent, ImgComponent],
  template: `
    <app-container-layout>
      <p center class="p-4">animation-tabbar-test-page works!</p>
      <nav action class="flex border-t border-line bg-surface">
        @for (tab of tabs; track tab.name) {
          @let isSelected = tab.name === selectedTab;
          <button
            type="button"
            class="grid flex-1 justify-items-center gap-1 py-2 text-sm"
            [attr.aria-pressed]="isSelected"
            (click)="select(tab.name)"
          >
            <span class="size-8" [hidden]="isSelected"><app-img [src]="tab.icon" /></span>
            <span
              class="size-8"
              [hidden]="!isSelected"
              [appAnimationPlayer]="tab.options"
              (animationCreated)="animations.set(tab.name, $event)"
            ></span>
            {{ tab.title }}
          </button>
        }
      </nav>
    </app-container-layout>
  `,
})
export class AnimationTabbarTestPageComponent {
  selectedTab = 'home';

  protected readonly animations = new Map<string, AnimationItem>();
  protected readonly tabs = ['Home', 'Member', 'Ordering', 'Reward'].map((title) => {
    const name = title.toLowerCase();
    const options = { path: `assets/lottie/${name}.json`, loop: false };
    return { name, title, options, icon: `assets/images/test-${name}.svg` };
  });

  private readonly zone = inject(NgZone);

  protected select(name: string): void {
    this.selectedTab = name;
    this.zone.runOutsideAngular(() => this.animations.get(name)?.goToAndPlay(0));
  }
}
