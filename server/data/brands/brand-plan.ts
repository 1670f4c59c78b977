import type { Changes } from '../changes';
import type { Texts } from '../texts';

/** A brand is Forkly with these differences. Records are merged, lists replaced, and `undefined` takes a field away. */
export interface BrandPlan {
  id: number;
  /** Its own id, unless given. */
  groupId?: number;
  name: Texts;
  /** Its default store. */
  storeId: number;
  /** It has set nothing: none of the changes below count. */
  isBare?: boolean;
  /** Where "/" leads. */
  home?: string;
  /** Its record in the context carries its stores. */
  carriesStores?: boolean;
  /** Changes to the brand's record, which its stores carry too: `features`, `modes`, `colors`, `payments`. */
  brand?: Changes;
  /** Changes to the settings (`config.data`): `app`, `crm`, `nav`, `translations`. */
  settings?: Changes;
  /** Changes to the rest of the context: `crm`, `form`, `ads`, `agreements`, `payments`. */
  context?: Changes;
  /** Changes beside the context: `app.module`, `crm.module`, `version`. */
  page?: Changes;
}
