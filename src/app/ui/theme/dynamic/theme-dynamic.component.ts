import { Component, inject, input, OnInit, viewChild } from '@angular/core';
import { ThemeTokenService } from '../theme-token.service';
import { ThemableHostDirective } from './themable-host.directive';
import type { ThemeDelegate } from './theme-delegate';
import type { ThemeData, ThemeSpec } from './theme-spec';
import { ThemeService } from './theme.service';

/** Shows one node of a themable page, as it is described when this component starts. */
@Component({
  selector: 'theme-dynamic, [theme-dynamic]',
  imports: [ThemableHostDirective],
  template: '<ng-template themableHost />',
  host: { class: 'contents' },
})
export class ThemeDynamicComponent implements OnInit {
  readonly spec = input<ThemeSpec>();
  readonly data = input<ThemeData>();
  readonly delegate = input<ThemeDelegate>();

  private readonly slot = viewChild.required(ThemableHostDirective);
  private readonly themeService = inject(ThemeService);
  private readonly tts = inject(ThemeTokenService);

  ngOnInit(): void {
    const [spec, data] = [this.spec(), this.data()];
    if (!spec) return;
    if (data)
      void this.themeService.loadComponent(spec, { ...data }, this.delegate(), this.slot().viewContainerRef);
    if (spec.css) this.tts.addCss(spec.name, spec.css);
  }
}
