import { ChangeDetectorRef, inject, Injectable, ViewContainerRef, ViewRef } from '@angular/core';
import { ComponentService, ThemableComponent } from './component.service';
import type { ThemeDelegate } from './theme-delegate';
import type { ThemeData, ThemeSpec } from './theme-spec';

/** Puts the component of a node into the page. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  private readonly componentService = inject(ComponentService);

  constructor() {
    console.log('theme service constructor');
  }

  /** Settles the node's component in the record itself: its events are told apart by that name. */
  async loadComponent(
    spec: ThemeSpec,
    data: ThemeData,
    delegate: ThemeDelegate | undefined,
    container: ViewContainerRef,
  ): Promise<void> {
    const { theme = 'standard' } = spec;
    const name = (spec.component = spec.layout ? 'container-layout' : spec.component || 'div');
    const cached = this.componentService.getCache(theme, name);
    if (cached) {
      create(cached, spec, data, delegate, container);
      return;
    }
    try {
      const component = await this.componentService.getComponent(theme, name);
      this.componentService.setCache(theme, name, component);
      if (!isClosed(container)) create(component, spec, data, delegate, container);
    } catch (error) {
      console.error('Cannot show the component', name, error);
    }
  }
}

function create(
  component: ThemableComponent,
  spec: ThemeSpec,
  data: ThemeData,
  delegate: ThemeDelegate | undefined,
  container: ViewContainerRef,
): void {
  const reference = container.createComponent(component);
  reference.setInput('spec', spec);
  reference.setInput('data', data);
  if (delegate) reference.instance.delegate = delegate;
  reference.changeDetectorRef.markForCheck();
}

/** The page may be gone when the code arrives. */
function isClosed(container: ViewContainerRef): boolean {
  return (container.injector.get(ChangeDetectorRef) as ViewRef).destroyed;
}
