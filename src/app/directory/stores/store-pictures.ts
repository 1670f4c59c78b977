import { Injectable, type Signal, inject, signal } from '@angular/core';
import { AppContext } from '../../core/context/app-context';

/** The pictures that a brand may bring for its store lists. Each is asked for once, however many cards show it. */
@Injectable({ providedIn: 'root' })
export class StorePictures {
  private readonly context = inject(AppContext);
  private readonly known = new Map<string, Signal<string | null>>();

  /** Its address once it has loaded; null for a brand without it. */
  find(file: string): Signal<string | null> {
    const address = `assets/images/${this.context.brandId}/${file}`;
    const picture = this.known.get(address) ?? load(address);
    this.known.set(address, picture);
    return picture;
  }
}

function load(address: string): Signal<string | null> {
  const loaded = signal<string | null>(null);
  const image = new Image();
  image.onload = () => loaded.set(address);
  image.src = address;
  return loaded;
}
