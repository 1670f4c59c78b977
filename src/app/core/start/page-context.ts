import { pageGlobal } from '../../model/page-global';

/**
 * The serving page marks the script that brings its context with `data-context`. When that script is lost, the app would open for
 * another brand, or a food court's stall as a store of its own.
 */
export function lacksPageContext(): boolean {
  return !!document.querySelector('script[data-context]') && !pageGlobal().context?.brandId;
}
