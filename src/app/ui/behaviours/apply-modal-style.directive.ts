import { Directive, ElementRef, OnInit, inject } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';

const fullScreen = { 'min-height': '100vh', 'max-height': '100%', width: '100%', height: '100vh' };
const box = {
  width: '700px',
  height: '700px',
  'min-width': 'initial',
  'max-width': 'initial',
  'min-height': 'initial',
  'max-height': 'initial',
};

/** Gives a page's outer element the size of a sheet: the whole screen on phones, a box on larger screens. */
@Directive({ selector: '[applyModalStyle]' })
export class ApplyModalStyleDirective implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly platformService = inject(PlatformService);

  ngOnInit(): void {
    try {
      const size = this.platformService.isMobile() ? fullScreen : box;
      for (const [name, value] of Object.entries({ ...size, background: 'white' })) {
        this.element.style.setProperty(name, value);
      }
    } catch (error) {
      console.error('error:', error);
    }
  }
}
