type Id = number | string | null | undefined;

/** The login, or a page of it such as "register": the brand's, or the group's where there is no brand. */
export function loginPath({ brandId, groupId }: { brandId?: Id; groupId?: Id }, page = ''): string {
  const owner = brandId ? `brand/${brandId}` : `group/${groupId}`;
  return `auth/login/${owner}${page && `/${page}`}`;
}
