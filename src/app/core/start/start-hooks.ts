declare global {
  /** Defined by the page's start script; a serving page may leave them out. */
  interface Window {
    kolvexInit?: () => void;
    enableLog?: () => void;
    disableLog?: () => void;
  }
}

/** Console logging stays on only in the maker's test app of the shell. */
export function checkLog(appId: string | undefined, testAppId: string): void {
  if (appId === testAppId) window.enableLog?.();
  else window.disableLog?.();
}
