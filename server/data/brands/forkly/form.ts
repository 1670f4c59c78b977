/** The fields of the forms that guests fill in. */
export const form = {};
