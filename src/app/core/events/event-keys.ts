import type { Category } from '../../model/items/category';
import type { Member, Membership } from '../../model/member/member';
import type { Order } from '../../model/order/order';
import type { CheckoutPageHandleParams, PostedAnswer } from '../../model/order/payment';
import type { PageGlobal } from '../../model/page-global';
import type { OrderSession } from '../../model/store/order-session';
import type { CategoryGroup } from '../../model/store/store';

export const FIRST_LOAD_EMBEDDED_CONTEXT = 'firstLoadEmbeddedContext';
export const SDK_MEMBER_CONTEXT = 'sdkMemberContext';

/** What the order page and the mode selector know about the store at the chosen time. */
export interface SharedData {
  canAdvanceOrder?: boolean;
  isStoreOpen?: boolean;
  /** "ok", "openinghours", or another reason why nothing can be ordered now. */
  noServiceCode?: string;
}

/**
 * Every event of the app with the type of its value. A new listener gets the last value, or null, at once. A published value is
 * also the field of that name on the page context.
 */
export interface EventValues {
  /** Categories that the store offers now. */
  availableCategories: Category[];
  /** How the order session wants the menu to behave. */
  behavior: OrderSession['behavior'];
  /** Payment outcome handed back to the checkout. */
  checkoutPageHandleParams: CheckoutPageHandleParams;
  /** Category group chosen in the category picker; spelt as it is published. */
  currenCatGroup: CategoryGroup;
  currentCategory: Category;
  expectedDeliveryTime: string;
  /** The context document of this start, once. */
  firstLoadEmbeddedContext: PageGlobal;
  /** The member's green-points record. */
  gm: unknown;
  /** True once the member snapshot has been read. */
  isLoadMemberContext: boolean;
  language: string;
  lastVisitedStore: unknown;
  member: Member;
  membership: Membership;
  /** The guest has confirmed how and when to order, over the menu for which it is: true when that is new. */
  modeChanged: boolean;
  newGuestDataConfirmed: { data: number };
  order: Order;
  /** Posted order that still has to be paid. */
  responsePostedOrderJson: PostedAnswer;
  'routingService.navigateCloseAllModal': { closedAuxUrl: string };
  /** Member handed over by a host container. */
  sdkMemberContext: unknown;
  sessionId: string;
  settingManagerDataChange: boolean;
  /** The directory's no-service state, advance-order flag and whether the store is open. */
  sharedData: SharedData;
  updateKolvexContext: PageGlobal;
  userLang: string;
}

export type EventKey = keyof EventValues;
