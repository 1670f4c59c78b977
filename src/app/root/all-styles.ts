import { loadOnce } from '../core/platform/load-once';

/** Right behind the page's first sheet, so that all other styles win over the same rules as before. */
const loadAllStyles = loadOnce(async () => {
  const first = document.querySelector<HTMLLinkElement>('link[data-all]');
  // With live reload the page has them from the start.
  if (!first) return;
  const all = Object.assign(document.createElement('link'), {
    rel: 'stylesheet',
    href: first.dataset['all'],
  });
  await new Promise((done, fail) => {
    all.onload = done;
    all.onerror = fail;
    first.after(all);
  }).catch(() => {
    all.remove();
    throw new Error(`error loading dynamically imported module: ${all.href}`);
  });
});

/**
 * The page starts with the styles of the first pages. The build sends every later download of components here: without the others they
 * would show unstyled, so a lost style sheet counts as a lost script. See tools/first-styles.mjs.
 */
export function serveStyles(): void {
  Object.assign(globalThis, {
    withStyles: async <T>(code: Promise<T>) => (await Promise.all([code, loadAllStyles()]))[0],
  });
}
