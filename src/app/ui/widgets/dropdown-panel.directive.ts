import { CdkMenu } from '@angular/cdk/menu';
import { AfterViewInit, Directive, inject, output } from '@angular/core';

/** The open panel of a drop-down: arrow keys walk through it, Escape and Tab leave it and give the focus back. */
@Directive({
  selector: '[appDropdownPanel]',
  hostDirectives: [CdkMenu],
  host: { '(keydown.escape)': 'leave()', '(keydown.tab)': 'leave()' },
})
export class DropdownPanelDirective implements AfterViewInit {
  readonly dismissed = output();

  private readonly menu = inject(CdkMenu);
  private readonly opener = document.activeElement;

  ngAfterViewInit(): void {
    // Focus changes the item, which may not happen while the panel is being drawn.
    void Promise.resolve().then(() => this.menu.focusFirstItem());
  }

  protected leave(): void {
    if (this.opener instanceof HTMLElement) this.opener.focus();
    this.dismissed.emit();
  }
}
