type Attributes = Record<string, string>;

/** Gateway scripts of this name carry a payment session and are fetched afresh on every call. */
const isSessionScript = (url: string) => url.includes('session.js');

/** Outside scripts and style sheets of the page, each script added once. */
export class PageResources {
  private readonly loaded = new Set<string>();
  private readonly scripts = new Map<string, HTMLScriptElement>();

  loadScript(url: string, callback?: () => void, attributes: Attributes = {}): void {
    if (this.loaded.has(url) && !isSessionScript(url)) {
      callback?.();
      return;
    }
    this.removeSessionScript(url);
    const script = element('script', { type: 'text/javascript', src: url, ...attributes });
    this.scripts.set(url, script);
    this.append(script, url, callback);
  }

  removeSessionScript(url: string): void {
    if (!this.loaded.has(url) || !isSessionScript(url)) return;
    this.scripts.get(url)?.remove();
    this.scripts.delete(url);
    this.loaded.delete(url);
  }

  loadCSS(url: string, callback?: () => void, attributes: Attributes = {}): void {
    this.append(element('link', { rel: 'stylesheet', href: url, ...attributes }), url, callback);
  }

  private append(node: HTMLElement, url: string, callback?: () => void): void {
    node.addEventListener('load', () => {
      this.loaded.add(url);
      callback?.();
    });
    document.head.append(node);
  }
}

function element<K extends 'script' | 'link'>(name: K, attributes: Attributes): HTMLElementTagNameMap[K] {
  const node = document.createElement(name);
  for (const [key, value] of Object.entries(attributes)) node.setAttribute(key, value);
  return node;
}
