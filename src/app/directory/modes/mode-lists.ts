import { PREORDER } from '../../core/context/directory-context';

type Modes = readonly string[] | null | undefined;

/** Every mode of any of the stores, in the order in which they first appear. */
export function modesOfStores(stores: readonly { modes?: Modes }[] | null | undefined): string[] {
  return [...new Set(stores?.flatMap(({ modes }) => modes ?? []))];
}

/** The brand's favourite mode (`locatorPreSelectedMode`) goes first where it is on offer: at a table, say, it may not be. */
export const preselectedMode = (favourite: string | null, offered: string[], proposed?: string) =>
  favourite && offered.includes(favourite) ? favourite : proposed || null;

export function modeIcon(mode: string): string {
  return mode === PREORDER ? 'byod_ol' : `${mode}_ol`;
}
