import type { AuxExtras, AuxInput } from './modal-stack';

type Id = number | string | null | undefined;

/** The login, or a page of it such as "register": the brand's, or the group's where there is no brand. */
export function loginPath({ brandId, groupId }: { brandId?: Id; groupId?: Id }, page = ''): string {
  const owner = brandId ? `brand/${brandId}` : `group/${groupId}`;
  return `auth/login/${owner}${page && `/${page}`}`;
}

/** The login that pages of the web open: the group's where there is one, so that one account serves all its brands. */
export function sharedLoginPath({ brandId, groupId }: { brandId?: Id; groupId?: Id }): string {
  return loginPath(groupId ? { groupId } : { brandId });
}

interface ModalOpener {
  navigateModal(path: string, input?: AuxInput, extras?: AuxExtras): void;
}

/** Through the login, and back to the page that needs a member. */
export function loginAndReturn(
  routing: ModalOpener,
  path: string,
  returnUrl: string,
  extras: AuxExtras = {},
): void {
  routing.navigateModal(path, {}, { ...extras, state: { returnUrl } });
}
