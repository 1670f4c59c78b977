import { type ActivatedRoute, PRIMARY_OUTLET } from '@angular/router';

/** What is drawn for this route lies above the page. */
export function isInModal(route: ActivatedRoute): boolean {
  return !!route.pathFromRoot?.some(({ outlet }) => outlet !== PRIMARY_OUTLET);
}
