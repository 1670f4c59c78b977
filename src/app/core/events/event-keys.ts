import type { PageGlobal } from '../../model/page-global';

export const FIRST_LOAD_EMBEDDED_CONTEXT = 'firstLoadEmbeddedContext';
export const SDK_MEMBER_CONTEXT = 'sdkMemberContext';

/**
 * Every event of the app with the type of its value. A new listener gets the last value, or null, at once. A published value is
 * also the field of that name on the page context.
 */
export interface EventValues {
  /** Categories that the store offers now. */
  availableCategories: unknown;
  /** How the order session wants the menu to behave. */
  behavior: unknown;
  /** Payment outcome handed back to the checkout. */
  checkoutPageHandleParams: unknown;
  /** Category group chosen in the category picker; spelt as it is published. */
  currenCatGroup: unknown;
  currentCategory: unknown;
  expectedDeliveryTime: unknown;
  /** The context document of this start, once. */
  firstLoadEmbeddedContext: PageGlobal;
  /** The member's green-points record. */
  gm: unknown;
  /** True once the member snapshot has been read. */
  isLoadMemberContext: boolean;
  language: string;
  lastVisitedStore: unknown;
  member: unknown;
  membership: unknown;
  /** A pre-kiosk store choice: true when the mode changed and the page is already that store's. */
  modeChanged: boolean;
  newGuestDataConfirmed: { data: number };
  order: unknown;
  /** Posted order that still has to be paid. */
  responsePostedOrderJson: unknown;
  'routingService.navigateCloseAllModal': { closedAuxUrl: string };
  /** Member handed over by a host container. */
  sdkMemberContext: unknown;
  sessionId: string;
  settingManagerDataChange: boolean;
  /** The directory's no-service state, advance-order flag and whether the store is open. */
  sharedData: unknown;
  updateKolvexContext: PageGlobal;
  userLang: string;
}

export type EventKey = keyof EventValues;
