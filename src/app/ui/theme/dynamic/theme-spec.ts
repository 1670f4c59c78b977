/** Values that a node's component shows. */
export type ThemeData = Record<string, unknown>;

/** A value, or the path on the component (such as "context.group") that leads to it. */
export interface ThemeDataEntry {
  name?: string;
  value?: unknown;
  eval?: string;
}

/** One node of a page that is drawn from a description. */
export interface ThemeSpec {
  name: string;
  /** A name of the registry; "div" when missing. */
  component?: string;
  theme?: string;
  /** Any text makes the node a container layout. */
  layout?: string;
  /** The area of the parent container that shows the node. */
  position?: string;
  data?: ThemeDataEntry[];
  css?: string;
  cssClass?: string[];
  disabled?: boolean;
  children?: ThemeSpec[];
}
