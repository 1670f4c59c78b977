import { CdkMenu } from '@angular/cdk/menu';
import { AfterViewInit, Directive, OnDestroy, inject, output } from '@angular/core';

/** The open panel of a drop-down: arrow keys walk through it, Escape and Tab leave it; the focus goes back to the opener. */
@Directive({
  selector: '[appDropdownPanel]',
  hostDirectives: [CdkMenu],
  host: { '(keydown.escape)': 'dismissed.emit()', '(keydown.tab)': 'leave()' },
})
export class DropdownPanelDirective implements AfterViewInit, OnDestroy {
  readonly dismissed = output();

  private readonly menu = inject(CdkMenu);
  private readonly opener = document.activeElement;

  ngAfterViewInit(): void {
    // Focus changes the item, which may not happen while the panel is being drawn.
    void Promise.resolve().then(() => this.menu.focusFirstItem());
  }

  ngOnDestroy(): void {
    // The focus has gone with the chosen item.
    if (document.activeElement === document.body) this.focusOpener();
  }

  /** The browser moves on from the opener, as if the panel had never been there. */
  protected leave(): void {
    this.focusOpener();
    this.dismissed.emit();
  }

  private focusOpener(): void {
    if (this.opener instanceof HTMLElement) this.opener.focus();
  }
}
