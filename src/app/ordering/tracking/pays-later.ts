/** Tables of this store order first, and pay one bill before they leave. */
export function paysLater(store: { modes?: string[]; features?: string[] } | null | undefined): boolean {
  return [store?.modes, store?.features].some((list) => list?.includes('checkout'));
}
