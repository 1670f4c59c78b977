/** How long a gateway's script may take before its method is given up. */
export const SCRIPT_TIMEOUT = 20_000;

type Attributes = Record<string, string>;

const loads = new Map<string, { element: HTMLElement; done: Promise<void> }>();

/** Loads a script once. It fails on an error or after 20 s, and can then be asked for again. */
export function loadOutsideScript(address: string, attributes: Attributes = {}): Promise<void> {
  return load(address, 'script', { ...attributes, src: address });
}

/** Loads a script and gives the global that it defines. A script that has defined none fails too. */
export async function loadOutsideGlobal<T>(
  address: string,
  name: string,
  attributes?: Attributes,
): Promise<T> {
  await loadOutsideScript(address, attributes);
  const found = Reflect.get(window, name) as T | undefined;
  if (found) return found;
  removeOutsideScript(address);
  throw new Error('The payment service has not started');
}

/** For scripts that carry a payment session: each call runs them anew. */
export function reloadOutsideScript(address: string, attributes: Attributes = {}): Promise<void> {
  removeOutsideScript(address);
  return loadOutsideScript(address, attributes);
}

export function loadOutsideStyles(address: string, attributes: Attributes = {}): Promise<void> {
  return load(address, 'link', { ...attributes, rel: 'stylesheet', href: address });
}

export function removeOutsideScript(address: string): void {
  loads.get(address)?.element.remove();
  loads.delete(address);
}

function load(address: string, tag: 'script' | 'link', attributes: Attributes): Promise<void> {
  const known = loads.get(address);
  if (known) return known.done;
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
  const done = new Promise<void>((resolve, reject) => {
    const giveUp = () => {
      clearTimeout(timer);
      if (loads.get(address)?.element === element) removeOutsideScript(address);
      reject(new Error('The payment service could not be loaded'));
    };
    const timer = setTimeout(giveUp, SCRIPT_TIMEOUT);
    element.addEventListener('error', giveUp);
    element.addEventListener('load', () => {
      clearTimeout(timer);
      resolve();
    });
  });
  loads.set(address, { element, done });
  document.head.append(element);
  return done;
}
