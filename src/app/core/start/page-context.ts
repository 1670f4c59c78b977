import { pageGlobal } from '../../model/page-global';

/**
 * The serving page marks the script that brings its context with `data-context`. When that script is lost, the app would open for
 * another brand, or a food court's stall as a store of its own.
 */
export function lacksPageContext(): boolean {
  return !!document.querySelector('script[data-context]') && !pageGlobal().context?.brandId;
}

const { app, context, profile } = pageGlobal();
/** The serving page has brought the whole start document, and nobody need ask for it. Read before the app fills in what it lacks. */
export const bringsDocument = !!(app?.webUrl && profile && context?.brandId && context.groupId);
