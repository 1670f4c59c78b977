import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TrackVisibilityDirective } from './behaviours/track-visibility.directive';
import { LocaleStringPipe } from './formatters/locale-string.pipe';
import { AnimatedThumbnailComponent } from './widgets/pictures/animated-thumbnail.component';
import { GridListComponent } from './widgets/lists/grid-list.component';
import { IconComponent } from './widgets/pictures/icon.component';
import { ImgComponent } from './widgets/pictures/img.component';
import { TabBarComponent } from './widgets/frame/tab-bar.component';

const widgets = [
  AnimatedThumbnailComponent,
  GridListComponent,
  IconComponent,
  ImgComponent,
  LocaleStringPipe,
  RouterLink,
  RouterLinkActive,
  RouterOutlet,
  TabBarComponent,
  TrackVisibilityDirective,
];

/** Pictures, icons, texts and other small widgets, for code that wants the whole set. */
@NgModule({
  imports: [TranslatePipe, ...widgets],
  exports: [CommonModule, TranslatePipe, ...widgets],
})
export class ComponentsModule {}
