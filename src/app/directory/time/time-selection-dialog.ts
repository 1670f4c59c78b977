/** Asks "now or later?" for the store that is being chosen, and hands over to its menu. */
export const timeSelectionDialog = {
  load: () => import('./time-selection-directory.component').then((m) => m.TimeSelectionDirectoryComponent),
};
