import { Directive } from '@angular/core';
import { ScrollToCenterDirective } from './scroll-to-center.directive';

/** The same under a second name, so that two strips of one template can be told apart. */
@Directive({ selector: '[scrollToCenterCopy]' })
export class ScrollToCenterCopyDirective extends ScrollToCenterDirective {}
