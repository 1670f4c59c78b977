import { Injectable } from '@angular/core';

export interface ThemeToken {
  name: string;
  value: string | number;
}

type CssMap = Record<string, string | number>;

/** Writes CSS variables by name and keeps one style element for each theme that brings rules of its own. */
@Injectable({ providedIn: 'root' })
export class ThemeTokenService {
  tokens: readonly ThemeToken[] = [];
  readonly rawStyles: Record<string, HTMLStyleElement | undefined> = {};

  setTokens(tokens: readonly ThemeToken[]): void {
    this.tokens = tokens;
    this.setCssVars(this.tokens2CssMap(tokens));
  }

  tokens2CssMap(tokens: readonly ThemeToken[]): CssMap {
    return Object.fromEntries(tokens.map(({ name, value }) => [name, value]));
  }

  setCssVars(map: CssMap): void {
    for (const [name, value] of Object.entries(map)) {
      document.documentElement.style.setProperty(`--${name}`, `${value}`);
    }
  }

  addCss(name: string, css: string): void {
    const style = (this.rawStyles[name] ??= document.head.appendChild(document.createElement('style')));
    style.textContent = css;
  }

  /** Lets another window of the same origin try variables out. */
  listenTestCss(): void {
    console.log('listening test css!');
    window.addEventListener('message', ({ origin, data }: MessageEvent<{ cssmap?: CssMap } | null>) => {
      if (origin !== location.origin || !data?.cssmap) return;
      const values = Object.entries(data.cssmap).filter(([, value]) =>
        /^(string|number)$/.test(typeof value),
      );
      this.setCssVars(Object.fromEntries(values));
    });
  }
}
