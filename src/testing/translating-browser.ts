/**
 * Browsers that translate a page put an element in place of each text (Chrome), or first beside it; exchange all that lies between the first
 * and the last text of a sentence, and forget the comments there (Safari); or keep texts, join those that no element parts, and forget the
 * comments as well (Firefox).
 */
export const TRANSLATION_WAYS = ['element', 'element-first', 'sentence', 'joined'] as const;
export type TranslationWay = (typeof TRANSLATION_WAYS)[number];

export interface Translation {
  way: TranslationWay;
  /** Marks what is translated; without it the words stay the same. */
  sign?: '¹' | '²';
  /** Goes on with what the app shows later, as browsers do. */
  follows?: boolean;
}

/** Translates the page once it is there. It runs in the browser, so it can't use anything from outside. Returns what shows the original. */
export function translatePage({ way, sign, follows }: Translation): () => void {
  const originals = new Map<Element, Text>();
  const showOriginal = () => originals.forEach((text, font) => font.replaceWith(text));
  if (window.top !== window) return showOriginal;
  const EXCLUDED = '[translate=no], .notranslate, script, style, textarea, noscript';
  const translated = new WeakMap<Node, string>();

  const isDue = (node: Node): node is Text =>
    node instanceof Text && /\S/.test(node.data) && translated.get(node) !== node.data;
  const say = (text: Text) => {
    text.data = (sign ?? '') + text.data.replace(/^[¹²]/, '');
    translated.set(text, text.data);
    return text;
  };
  // A browser's own changes don't pass through what the page's scripts see as `remove`.
  const take = (node: Node) => node.parentNode?.removeChild(node);

  const putElement = (text: Text) => {
    const old = text.parentElement?.closest('font') ?? text;
    const font = document.createElement('font');
    font.append(say(new Text(text.data)));
    originals.set(font, text);
    if (way === 'element') return old.replaceWith(font);
    old.before(font);
    take(old);
  };

  const exchange = (parent: Element) => {
    const nodes = [...parent.childNodes];
    const places = nodes.flatMap((node, place) => (isDue(node) ? [place] : []));
    const range = nodes.slice(places[0], places[places.length - 1] + 1);
    const next = range[range.length - 1].nextSibling;
    range.forEach(take);
    for (const node of range)
      if (node instanceof Text) parent.insertBefore(say(new Text(node.data)), next);
      else if (node instanceof Element) parent.insertBefore(node, next);
  };

  const join = (parent: Element) => {
    const nodes = [...parent.childNodes];
    nodes.forEach(take);
    let joined: Text | undefined;
    for (const node of nodes) {
      if (node instanceof Comment) continue;
      if (!(node instanceof Text)) joined = undefined;
      else if (joined) {
        joined.data += node.data;
        continue;
      } else joined = node;
      parent.append(node);
    }
    for (const node of parent.childNodes) if (isDue(node)) say(node);
  };

  const translate = () => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const texts: Text[] = [];
    while (walker.nextNode())
      if (isDue(walker.currentNode) && !walker.currentNode.parentElement?.closest(EXCLUDED))
        texts.push(walker.currentNode);
    if (way === 'element' || way === 'element-first') return texts.forEach(putElement);
    const parents = new Set(texts.flatMap(({ parentElement }) => parentElement ?? []));
    parents.forEach(way === 'sentence' ? exchange : join);
  };

  const begin = () => {
    translate();
    if (!follows) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    new MutationObserver(() => {
      timer ??= setTimeout(() => {
        timer = undefined;
        translate();
      }, 50);
    }).observe(document.body, { childList: true, subtree: true, characterData: true });
  };
  if (document.readyState === 'loading') addEventListener('DOMContentLoaded', begin);
  else begin();
  return showOriginal;
}
