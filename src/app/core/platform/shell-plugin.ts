import { loadOnce } from './load-once';
import { inShell } from './shell';

// The plugin's type says what each operation takes.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Operation = (...values: any[]) => Promise<unknown>;

/** A plugin of the phone shell. Outside the shell its web form answers; the bridge is loaded by the first call. */
export function shellPlugin<T extends { [K in keyof T]: Operation }>(name: string, web: T): T {
  // Inside a record: a promise that resolves to the plugin itself would ask it for an operation named `then`.
  const load = loadOnce(async () => ({
    plugin: (await import('@capacitor/core')).registerPlugin<T>(name, { web }),
  }));
  const forward =
    (operation: keyof T): Operation =>
    async (...values) => {
      const { plugin } = inShell() ? await load() : { plugin: web };
      return plugin[operation](...values);
    };
  return Object.fromEntries(
    Object.keys(web).map((operation) => [operation, forward(operation as keyof T)]),
  ) as T;
}
