/** Menus and homes have files of their own, which are on their way before the app runs. Other pages come in many small ones. */
export const hasOwnFiles = (path: string) => /^\/home\/|\/mode\//.test(path);
