import { randomUUID } from 'node:crypto';
import { type Account, accountOf, accountOfToken } from '../data/accounts';
import type { Member } from '../data/member';
import { ApiError, text, type ApiRequest, type Routes } from '../http';

export type { Member };

/** Member ids by session; null for a session that has ended. */
const sessions = new Map<string, string | null>();
/** Guests by their session. */
const guests = new Map<string, Member>();
/** Guests are known by their device: the same device gets the same session again. */
const guestSessions = new Map<string, string>();

export function signedIn(member: Member, sessionId: string) {
  return { ...member, sessionId };
}

/** The member with a new session. */
export function signIn({ member }: Account) {
  const sessionId = randomUUID();
  sessions.set(sessionId, member.id);
  return signedIn(member, sessionId);
}

function guestOf(deviceId: string) {
  if (!deviceId) throw new ApiError(400, 'NO_DEVICE', 'The device id is missing.');
  const sessionId = guestSessions.get(deviceId) ?? randomUUID();
  const guest = guests.get(sessionId) ?? { id: randomUUID(), guest: true, method: 'device' };
  guestSessions.set(deviceId, sessionId);
  guests.set(sessionId, guest);
  return signedIn(guest, sessionId);
}

function accountOfSession(sessionId: string): Account | undefined {
  return sessions.has(sessionId) ? accountOf(sessions.get(sessionId) ?? '') : accountOfToken(sessionId);
}

/** Who sends the request; nobody without a valid session. */
export function senderOf({ headers }: ApiRequest) {
  const sessionId = text(headers['sid']);
  const member = guests.get(sessionId) ?? accountOfSession(sessionId)?.member;
  return member && signedIn(member, sessionId);
}

/** Whoever names a session has to hold one: after its end they sign in again, or go on without. */
export function refuseEndedSession(request: ApiRequest): void {
  if (text(request.headers['sid']) && !senderOf(request))
    throw new ApiError(401, 'SESSION_ENDED', 'Your session has ended.');
}

/** A member's prices, points and coupons go with their session: they have to hear of it first. A restart has forgotten the guests'. */
export function refuseEndedMember({ headers }: ApiRequest): void {
  if (sessions.get(text(headers['sid'])) === null)
    throw new ApiError(401, 'SESSION_ENDED', 'Your session has ended.');
}

/** The sender, else the guest of the device. */
export function senderOrGuest(request: ApiRequest, deviceId: string) {
  refuseEndedSession(request);
  return senderOf(request) ?? guestOf(deviceId);
}

/** The sender's account, to change it. */
export function requireAccount({ headers }: ApiRequest): Account {
  const account = accountOfSession(text(headers['sid']));
  if (!account) throw new ApiError(401, 'SIGN_IN', 'Please log in first.');
  return account;
}

export function requireMember(request: ApiRequest) {
  return signedIn(requireAccount(request).member, text(request.headers['sid']));
}

export const memberRoutes: Routes = {
  /** A guest's session for a device. Answers with {@link Member}. */
  'POST /api/v1/store/devicelogin.json': ({ body }) => {
    const data = guestOf(text(body['deviceId']));
    return { data, sessionId: data.sessionId };
  },
  /** The member, or the guest, of the session. Answers with {@link Member}. */
  'GET /api/v1/store/member/me.json': (request) => ({ data: senderOf(request) ?? requireMember(request) }),
  /** The member with membership, points and credit, for the member pages. Answers with {@link Member}. */
  // The member pages refresh a guest's record too.
  'GET /api/v1/crm/member.json': (request) => ({ data: senderOf(request) ?? requireMember(request) }),

  /** Ends the session. */
  'POST /api/v1/store/logout.json': logout,
  /** Ends the session, from the member pages. */
  'GET /api/v1/store/logout.json': logout,
};

/** The sessions that the printed links use stay valid. */
export function logout({ headers }: ApiRequest) {
  const sessionId = text(headers['sid']);
  const isPrinted = /^demo(-[a-z]+)?$/.test(sessionId);
  if (!guests.delete(sessionId) && !isPrinted && accountOfSession(sessionId)) sessions.set(sessionId, null);
  return { data: { success: true } };
}
