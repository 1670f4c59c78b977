/**
 * The settings of one edition of the app. To make another edition, copy the record at the end of this file, change its values and
 * export it as `edition`.
 */
export interface Edition {
  /** Brand that the web build serves and whose system configuration is read at start. */
  brandId: number;
  /** Hosts (scheme and name, no slash at the end); an empty text is the app's own origin. */
  hosts: {
    /** Serves the context document and the sign-in requests. */
    authentication: string;
    /** Takes the place of `authentication` in development builds. */
    authenticationTest: string;
    /** Tells which app version the brand asks for. */
    systemConfiguration: string;
    /** The API where no profile is given, and the one that replaces it outside production. */
    api: string;
    apiTest: string;
  };
  /** Image hosts by the way in which they take sizes. */
  images: {
    /** An outside host whose addresses accept size options after "=". */
    cloud: string;
    /** The product's own image host. */
    product: string;
    maker: string;
    makerTest: string;
  };
  /** Id of the shell's app in which console logging stays on. */
  sdkTestAppId: string;
  /** Opened by "download the new app" when the system configuration names no link. */
  downloadPage: string;
  /** Store of an order notification that names none. */
  fallbackStoreId: number;
  /** Scanned links open only on these domains and their subdomains. */
  allowedDomains: string[];
  /** Web links of the directory's footer. */
  links: { aboutUs: string; allergens: string };
  /** Brands with a look of their own in the account menu and the agreements; 0 for none. */
  qxWebBrandId: number;
  qxPhBrandId: number;
}

/** The demo edition: everything comes from the server that gives the page. */
export const edition: Edition = {
  brandId: 10,
  hosts: { authentication: '', authenticationTest: '', systemConfiguration: '', api: '', apiTest: '' },
  images: {
    cloud: 'images.example',
    product: 'pictures.example',
    maker: 'assets.example',
    makerTest: 'assets-test.example',
  },
  sdkTestAppId: 'com.example.forkly.sdktest',
  downloadPage: '/',
  fallbackStoreId: 101,
  allowedDomains: ['forkly.example', 'forkly-test.example', 'forkly-order.example'],
  links: { aboutUs: 'https://www.forkly.example/about', allergens: 'https://www.forkly.example/allergens' },
  qxWebBrandId: 0,
  qxPhBrandId: 0,
};
