import { CATERING, DELIVERY, DINE_IN, PREORDER, TAKEAWAY, WEB } from './directory-context';

type Modes = readonly string[] | null | undefined;

export const STORE_MODES = [TAKEAWAY, DINE_IN];
export const COURT_MODES = [TAKEAWAY, DELIVERY, DINE_IN];
const BRAND_MODES = [...COURT_MODES, WEB, PREORDER];

/** What a brand's guest can choose from. A caterer's way lies beside it, unless there is no other. */
export const modesToChoose = (modes: Modes) =>
  modes?.length && modes.every((mode) => mode === CATERING) ? [CATERING] : BRAND_MODES;

/** Who sits at a table takes nothing away. */
export function offeredModes(modes: Modes, allowed: string[], excluded: Modes, atTable: boolean): string[] {
  return (modes ?? []).filter(
    (mode) => allowed.includes(mode) && !excluded?.includes(mode) && !(atTable && mode === TAKEAWAY),
  );
}

/** A caterer has a way of its own beside them. */
export const servesTables = (modes: Modes) => !!modes?.includes('byod') && !modes.includes(CATERING);

/** Key of the text for a guest who has nothing to choose. */
export function nothingOffered(modes: Modes): string {
  return servesTables(modes)
    ? 'crm.ordering.no-camera-msg1'
    : 'byod.components.no-service.ordering-service-unavailable';
}
