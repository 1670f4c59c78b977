declare global {
  /** Defined by the page's start script; a serving page may leave them out. */
  interface Window {
    kolvexInit?: () => void;
    enableLog?: () => void;
    disableLog?: () => void;
  }
}

/** A serving page brings hooks of its own; one that fails must not stop the start. */
export function runHook(name: 'kolvexInit' | 'enableLog' | 'disableLog'): void {
  try {
    window[name]?.();
  } catch (error) {
    console.warn('The start hook failed:', name, error);
  }
}

/** Console logging stays on only in the maker's test app of the shell. */
export function checkLog(appId: string | undefined, testAppId: string): void {
  runHook(appId === testAppId ? 'enableLog' : 'disableLog');
}
