import type { ActivatedRoute } from '@angular/router';

type Values = Record<string, unknown>;

/** Reads a page's parameters: from its modal input, its route and query, and the state of the history entry. */
export class NavParams {
  constructor(
    public input?: Values | null,
    public route?: ActivatedRoute | null,
    public params: Values = {},
    public querys: Values = {},
  ) {}

  set(params: Values): void {
    this.params = params;
  }

  /** The first value found that is not empty, 0 or false. */
  // Callers know what they put into a parameter.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  get(name: string): any {
    return (
      this.input?.[name] || this.fromRoute(name) || (history.state as Values | null)?.[name] || undefined
    );
  }

  private fromRoute(name: string): unknown {
    if (!this.route) return this.params[name] || this.querys[name];
    const snapshot = this.route.snapshot;
    return (
      snapshot.params[name] ||
      snapshot.parent?.params[name] ||
      snapshot.queryParams[name] ||
      (snapshot.fragment && new URLSearchParams(snapshot.fragment).get(name))
    );
  }
}
