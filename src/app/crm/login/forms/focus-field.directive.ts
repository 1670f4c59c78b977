import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

/** Gives the first field inside the focus as soon as it shows. */
@Directive({ selector: '[appFocusField]' })
export class FocusFieldDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.querySelector<HTMLElement>('input:enabled')?.focus());
  }
}
