/** What changes in the page, for a browser that translates it. */
export interface PageChanges {
  /** Keeps the records until `root/translated-texts.ts` takes them itself. */
  kept: { push: (records: MutationRecord[]) => void };
  /** Texts and comments that a script has taken out, and if they were still there: the browser has taken all others. */
  taken: WeakMap<Node, boolean>;
  observer: MutationObserver;
}

declare global {
  interface Window {
    pageChanges?: PageChanges;
  }
}

/** A browser may translate the page before the code that follows it is there. Every guest waits for this, so it only takes notes. */
export function keepChanges(): PageChanges {
  const changes: PageChanges = {
    kept: [] as MutationRecord[][],
    taken: new WeakMap(),
    observer: new MutationObserver((records) => changes.kept.push(records)),
  };
  CharacterData.prototype.remove = function () {
    changes.taken.set(this, !!this.parentNode);
    this.parentNode?.removeChild(this);
  };
  changes.observer.observe(document, { childList: true, subtree: true });
  return (window.pageChanges = changes);
}
