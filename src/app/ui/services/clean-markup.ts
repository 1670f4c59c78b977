import type { Config, DOMPurify } from 'dompurify';
import { loadOnce } from '../../core/platform/load-once';

/** Carries the address that a click hands to the host's link opener. */
const OPEN_LINK = 'data-open-link';

/** The only handler that content may ask for: a plain address for the host's link opener. */
const OPEN_LINK_HANDLER = /^\s*openLink\('([\w:/.]+)'\)/;

/** What a player for a film may use; never the camera, a payment or the place of the guest. */
const FRAME_RIGHTS = ['fullscreen', 'autoplay', 'encrypted-media', 'picture-in-picture'];
/** Enough for a player, a map or a form of the shop; a frame never leads the page away. */
const FRAME_SANDBOX = 'allow-scripts allow-same-origin allow-popups allow-forms allow-presentation';

const MARKUP: Config = {
  ADD_TAGS: ['iframe'],
  // Fields under the shop's own address would look as if the shop asked for what is typed.
  FORBID_TAGS: ['form', 'input', 'button', 'select', 'option', 'textarea', 'style'],
  // An id in a text must not stand in for a variable of the page.
  SANITIZE_NAMED_PROPS: true,
  ADD_ATTR: ['target', 'allow', 'allowfullscreen', 'frameborder', 'scrolling'],
};

/** Icons are drawn by reference, so `use` stays as long as it points into the same document. */
const SVG: Config = {
  USE_PROFILES: { svg: true, svgFilters: true },
  ADD_TAGS: ['use'],
  ADD_ATTR: ['href', 'xlink:href'],
};

let cleaner: DOMPurify | undefined;

/**
 * Removes everything from the markup that could run as script; inline styles, link targets and frames stay.
 *
 * The cleaner is loaded with the first text that needs it, so only then is the answer a promise. Text without a tag
 * is answered at once.
 */
export function cleanMarkup(markup: string | null | undefined): string | Promise<string> {
  if (!markup) return '';
  if (!markup.includes('<')) return markup;
  const clean = (purify: DOMPurify) => purify.sanitize(markup, MARKUP);
  return cleaner ? clean(cleaner) : loadCleaner().then(clean);
}

/** Cleans the text of an `svg` element; anything else than that element is dropped. */
export async function cleanSvg(svg: string): Promise<string> {
  return (cleaner ?? (await loadCleaner())).sanitize(svg, SVG);
}

const loadCleaner = /* @__PURE__ */ loadOnce(
  async () => (cleaner = prepare((await import('dompurify')).default(window))),
);

function prepare(purify: DOMPurify): DOMPurify {
  purify.addHook('beforeSanitizeAttributes', (node) => {
    const address = node.getAttribute?.('onclick')?.match(OPEN_LINK_HANDLER)?.[1];
    if (address) node.setAttribute(OPEN_LINK, address);
  });
  purify.addHook('uponSanitizeAttribute', (node, attribute) => {
    const { attrName: name, attrValue: value } = attribute;
    const tag = node.nodeName.toLowerCase();
    if (name === OPEN_LINK) attribute.keepAttr = purify.isValidAttribute('a', 'href', value);
    if (tag === 'iframe' && name === 'src') attribute.keepAttr = /^\s*(https:)?\/\//i.test(value);
    if (tag === 'iframe' && name === 'allow') attribute.attrValue = frameRights(value);
    if (tag === 'use' && name.endsWith('href')) attribute.keepAttr = value.startsWith('#');
  });
  purify.addHook('afterSanitizeAttributes', (node) => {
    if (node.nodeName.toLowerCase() === 'iframe') node.setAttribute('sandbox', FRAME_SANDBOX);
  });
  document.addEventListener('click', openMarkedLink);
  return purify;
}

/** Without hosts: a right is for the frame's own address alone. */
function frameRights(allow: string): string {
  const asked = allow.split(';').map((right) => right.trim().split(/\s+/)[0] ?? '');
  return asked.filter((right) => FRAME_RIGHTS.includes(right)).join('; ');
}

/** The content security policy blocks handlers in markup; this one listener stands in for them. */
function openMarkedLink(event: Event): void {
  const address = (event.target as Element | null)?.closest?.(`[${OPEN_LINK}]`)?.getAttribute(OPEN_LINK);
  const { openLink } = window as { openLink?: (address: string) => void };
  if (!address || !openLink) return;
  event.preventDefault();
  openLink(address);
}
