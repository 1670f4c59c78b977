/** From this width on the document scrolls in place of a page's body (`.app-page` in the kit's styles). */
const wide = globalThis.matchMedia?.('(min-width: 840px)');

/** What moves the content of a body: itself, or the document. */
export function scrollerOf(body: Element): Element {
  const isFlowing =
    wide?.matches && body.closest('.app-page') && getComputedStyle(body).overflowY === 'visible';
  return isFlowing ? document.documentElement : body;
}

/** What a scroll event has moved. */
export function scrolledBy({ target }: Event): Element {
  return target === document ? document.documentElement : (target as Element);
}

/** Calls back at each scrolling of a body that is in view, whoever does it. Returns what ends that. */
export function followScrolling(body: Element, callback: (event: Event) => void): () => void {
  const tell = (event: Event) => {
    if (body.isConnected && scrolledBy(event) === scrollerOf(body)) callback(event);
  };
  const options = { passive: true };
  body.addEventListener('scroll', tell, options);
  document.addEventListener('scroll', tell, options);
  return () => {
    body.removeEventListener('scroll', tell);
    document.removeEventListener('scroll', tell);
  };
}
