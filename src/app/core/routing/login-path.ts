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
