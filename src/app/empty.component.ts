import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The page at "/": the splash page covers it until the brand's home is known. */
@Component({ selector: 'app-empty', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class EmptyComponent {}
