import type { ImageMap } from '../../model/data';

type Moment = string | number;

/** A notice of the brand, or a message to the member. */
export interface InboxEntry {
  id?: number | string;
  /** "order" for news of an order; not the list that the entry stands in. */
  type?: string;
  title?: string;
  subtitle?: string;
  start?: Moment;
  create?: Moment;
  delivery?: Moment;
  /** Lists may leave it out. */
  body?: string;
  images?: ImageMap;
}
