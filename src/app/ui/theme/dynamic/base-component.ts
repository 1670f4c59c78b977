import { Directive, EventEmitter, Input, OnInit, Output } from '@angular/core';
import { ContextRecord, pageGlobal } from '../../../model/page-global';
import type { ThemeDelegate, ThemeEvent } from './theme-delegate';
import type { ThemeData, ThemeSpec } from './theme-spec';

/** Base of the components that a node of a themable page can name: fills the node's data and gives it its classes. */
@Directive({ selector: 'theme-base', host: { '[attr.class]': 'hostClasses' } })
export abstract class BaseComponent implements OnInit {
  @Input() spec!: ThemeSpec;
  @Input() data: ThemeData = {};
  /** The page puts its own event bus here. */
  @Output() delegate: EventEmitter<ThemeEvent> | ThemeDelegate = new EventEmitter<ThemeEvent>();

  context?: ContextRecord;

  private classes?: string;

  get hostClasses(): string {
    const { name, component, cssClass = [] } = this.spec ?? {};
    return (this.classes ??= [...new Set([name, component, ...cssClass])].filter(Boolean).join(' '));
  }

  ngOnInit(): void {
    this.context = pageGlobal().context;
    for (const { name, value, eval: path } of this.spec?.data ?? []) {
      if (!name) continue;
      if (value) this.data[name] = value;
      else if (path) this.data[name] = this.valueAt(path);
    }
  }

  private valueAt(path: string): unknown {
    return path
      .split('.')
      .reduce<unknown>((value, property) => (value as Record<string, unknown> | undefined)?.[property], this);
  }
}
