import { Directive, inject, ViewContainerRef } from '@angular/core';

/** The place where a node's component goes. */
@Directive({ selector: '[themableHost]' })
export class ThemableHostDirective {
  readonly viewContainerRef = inject(ViewContainerRef);
}
