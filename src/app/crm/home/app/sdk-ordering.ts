import type { SdkUrlOptions } from '../../../core/routing/sdk-url';
import { pageGlobal } from '../../../model/page-global';
import type { DirectoryState } from '../../../model/store/directory-state';

/** Where the host's ordering browser starts: with the guest's store and mode, else with the brand's, to be confirmed. */
export function sdkOrdering(
  state: DirectoryState | null | undefined,
  deeplink: Record<string, unknown>,
): SdkUrlOptions {
  const { brandId, defaultStoreId, defaultStoreMode } = pageGlobal().context ?? {};
  return {
    storeId: state?.storeId || defaultStoreId,
    mode: state?.mode || defaultStoreMode,
    brandId,
    appendUrl: state?.storeId && state.mode ? '' : 'confirmedMode=false&confirmedStore=false',
    deeplink,
  };
}
