import { edition } from '../core/config/edition';

/** One id that the test pages use for store, brand, group and court alike. */
export const testId = edition.fallbackStoreId;
