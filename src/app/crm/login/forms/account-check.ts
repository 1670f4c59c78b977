import type { AccountCheck } from '../../../core/member/login-requests';
import type { ContactType } from '../../../model/forms/contact-type';

/** With a "," between its steps, or as a list of them. */
type Flow = string | string[];

const hasOpenStep = (flow: Flow) => flow.includes('verify') || flow.includes('fillprofile');

/** The account can't sign in before it has been completed. */
export function isVerifyOrFillProfileFlow(flow: Flow = ''): boolean {
  return !flow.includes('login') && hasOpenStep(flow);
}

/** The account can sign in, and should be completed then. */
export function isLoginAndVerifyOrFillProfileFlow(flow: string[]): boolean {
  return flow.includes('login') && hasOpenStep(flow);
}

export function stepAfterCheck(
  exist: AccountCheck['exist'],
  type: ContactType,
  flow: string[],
): 'register' | 'verify' | 'login' {
  if (!exist?.[type]) return 'register';
  if (isVerifyOrFillProfileFlow(flow)) return 'verify';
  return flow.includes('register') ? 'register' : 'login';
}
