import { ownEdition } from './own-edition';

/** An example to copy: "EDITION=bakery npm run build" builds it. */
export const edition = ownEdition({
  brandId: 10,
  // Links in codes are followed to these domains, and to the app's own host.
  allowedDomains: ['bakery.example'],
  links: { aboutUs: 'https://bakery.example/about', allergens: 'https://bakery.example/allergens' },
});
