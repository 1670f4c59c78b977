import { Injectable, Type } from '@angular/core';
import type { BaseComponent } from './base-component';
import type { ThemeSpec } from './theme-spec';

export type ThemableComponent = Type<BaseComponent>;

/** Each component is code of its own, loaded when a page first needs it. */
const LOADERS: Readonly<Record<string, () => Promise<ThemableComponent>>> = {
  button: () => import('./components/button.component').then((m) => m.ButtonComponent),
  div: () => import('./components/div.component').then((m) => m.DivComponent),
  image: () => import('./components/image.component').then((m) => m.ImageComponent),
  label: () => import('./components/label.component').then((m) => m.LabelComponent),
  background: () => import('./components/background.component').then((m) => m.BackgroundComponent),
  'nav-bar': () => import('./components/nav-bar.component').then((m) => m.NavBarComponent),
  footer: () => import('./components/theme-footer.component').then((m) => m.ThemeFooterComponent),
  'container-layout': () =>
    import('./components/container-layout.component').then((m) => m.ContainerLayoutComponent),
};

/** The components that the nodes of a themable page can name. */
@Injectable({ providedIn: 'root' })
export class ComponentService {
  private readonly pending = new Map<string, Promise<ThemableComponent>>();
  private readonly loaded = new Map<string, ThemableComponent>();

  getComponentList(): string[] {
    return Object.keys(LOADERS);
  }

  /** Loads the component's code once. A name that is not in the registry gives the "div". */
  getComponent(_theme: string, name: string): Promise<ThemableComponent> {
    const pending = this.pending.get(name);
    if (pending) return pending;
    if (!Object.hasOwn(LOADERS, name)) console.log('unknown component', name);
    const load = (LOADERS[name] ?? LOADERS['div'])();
    this.pending.set(name, load);
    // The next node of this kind tries again.
    load.catch(() => this.pending.delete(name));
    return load;
  }

  getCache(theme: string, name: string): ThemableComponent | undefined {
    return this.loaded.get(`${theme}.${name}`);
  }

  setCache(theme: string, name: string, component: ThemableComponent): void {
    this.loaded.set(`${theme}.${name}`, component);
  }

  /** The place to look up another description of a page. */
  getPageSpec(spec: ThemeSpec): ThemeSpec {
    return spec;
  }
}
