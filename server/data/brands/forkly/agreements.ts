/** What guests and members are asked to agree to. */
export const agreements: object[] = [];
