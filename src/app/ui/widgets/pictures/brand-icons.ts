import { Injectable, signal } from '@angular/core';
import { pageGlobal } from '../../../model/page-global';

/** Icon symbols that the brand's context brings along; they take the place of the app's own of the same name. */
@Injectable({ providedIn: 'root' })
export class BrandIcons {
  private readonly names = signal<ReadonlySet<string>>(new Set());
  private readonly sheet = document.createElement('div');
  private text = '';

  /** Whether the page holds the brand's symbol of this name. The first question brings the symbols into the page. */
  has(name: string): boolean {
    const overwrite = pageGlobal().context?.config?.data?.['localAssetsOverwrite'] as
      { spritesSvg?: unknown } | undefined;
    const text = typeof overwrite?.spritesSvg === 'string' ? overwrite.spritesSvg : '';
    if (text !== this.text) {
      this.text = text;
      import('../../services/clean-markup')
        .then(({ cleanSvg }) => cleanSvg(`<svg>${text}</svg>`))
        .then(
          (symbols) => this.show(symbols),
          (error: unknown) => console.error(error),
        );
    }
    return this.names().has(name);
  }

  private show(symbols: string): void {
    this.sheet.innerHTML = symbols;
    // Gradients of a sheet that is not displayed would not be drawn.
    this.sheet.style.cssText = 'position:absolute;width:0;height:0;overflow:hidden';
    this.sheet.setAttribute('aria-hidden', 'true');
    document.body.append(this.sheet);
    this.names.set(new Set([...this.sheet.querySelectorAll('symbol')].map((symbol) => symbol.id)));
  }
}
