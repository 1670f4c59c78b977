import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { ImgComponent } from '../../../ui/widgets/pictures/img.component';

interface Pictured {
  themes?: { byod?: { logo?: { url?: string }[] } };
  images?: { logo?: { url?: string } };
}

/** The logo of the brand's ordering theme, else that of the brand, the court or the group. */
@Component({
  selector: 'app-login-logo',
  imports: [ImgComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'mx-auto block w-48' },
  template: `<app-img
    [src]="logoUrl ?? fallback()"
    [pw]="2048"
    [ratio]="2.2"
    constrain="contain"
    hideEmpty
  />`,
})
export class LoginLogoComponent {
  readonly fallback = input<string>();

  protected readonly logoUrl = logoOf(inject(AppContext));
}

function logoOf({ brand, court, group }: AppContext): string | undefined {
  const places = [brand, court, group] as (Pictured | undefined)[];
  return (
    places[0]?.themes?.byod?.logo?.[0]?.url || places.map((place) => place?.images?.logo?.url).find(Boolean)
  );
}
