import { DestroyRef, inject, signal } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { patchUrl } from '../../../core/config/picture-address';
import { imageExists } from '../../../ui/widgets/nav-bar/bag-picture';

interface Picture {
  url?: string;
}

interface Themed {
  images?: Record<string, Picture | undefined>;
  themes?: { byod?: { logo?: Picture[]; welcome?: Picture[] } };
}

export function plainLogo(place: object | null | undefined): string | undefined {
  return (place as Themed | undefined)?.images?.['logo']?.url;
}

/** The logo made for the ordering pages, else the plain one. */
export function themedLogo(place: object | null | undefined): string | undefined {
  return (place as Themed | undefined)?.themes?.byod?.logo?.[0]?.url || plainLogo(place);
}

export function welcomePicture(place: object | null | undefined): string {
  return patchUrl((place as Themed | undefined)?.themes?.byod?.welcome?.[0]?.url ?? '', 0);
}

/** Whether the screen is a tablet's or wider, for as long as the component that asks lives. */
export function followWideScreen() {
  const query = window.matchMedia('(min-width: 600px)');
  const isWide = signal(query.matches);
  const follow = () => isWide.set(query.matches);
  query.addEventListener('change', follow);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', follow));
  return isWide.asReadonly();
}

/** The brand's pictures of an order block: one that fills it, or else one beside the button. It may have neither. */
export class BlockPictures {
  private readonly folder = `assets/images/${inject(AppContext).brandId}`;

  async find(name: string, isWide: boolean): Promise<{ full?: string; side?: string }> {
    const size = isWide ? '' : '-mobile';
    const full = `${this.folder}/${name}${size}-full.png`;
    if (await imageExists(full)) return { full };
    const side = `${this.folder}/order-now-bg${size}.svg`;
    return (await imageExists(side)) ? { side } : {};
  }
}
