import { Injectable } from '@angular/core';

/** Shows the colours that the context asks for. The theme of the interface stands behind it. */
@Injectable({ providedIn: 'root' })
export class ContextTheme {
  setThemeByContext(): void {}
}
