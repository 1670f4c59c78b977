import { randomUUID } from 'node:crypto';
import { ApiError, text, type ApiRequest, type Routes } from '../http';

export interface Member {
  id: string;
  name?: string;
  guest: boolean;
  method: string;
  membership?: { tier: string; [field: string]: unknown };
  [field: string]: unknown;
}

/** The one member of the demo; her session and her code are both "demo". */
const demoMember: Member = {
  id: '7001',
  backendId: '7001',
  name: 'Mei Lin Tan',
  firstName: 'Mei Lin',
  lastName: 'Tan',
  email: 'meilin@forkly.example',
  guest: false,
  method: 'email',
  tier: 'Gold',
  membership: {
    id: '5001',
    status: 'active',
    tier: 'Gold',
    tierName: 'Gold',
    usablePoints: 480,
  },
  ecredit: { balance: 2500, currency: 'SGD', currencySign: '$', smallestCurrencyUnit: 2 },
};

const sessions = new Map<string, Member>([['demo', demoMember]]);
/** Guests are known by their device: the same device gets the same session again. */
const guestSessions = new Map<string, string>();

export function signedIn(member: Member, sessionId: string) {
  return { ...member, sessionId };
}

function guestOf(deviceId: string) {
  if (!deviceId) throw new ApiError(400, 'NO_DEVICE', 'The device id is missing.');
  const sessionId = guestSessions.get(deviceId) ?? randomUUID();
  const guest = sessions.get(sessionId) ?? { id: randomUUID(), guest: true, method: 'device' };
  guestSessions.set(deviceId, sessionId);
  sessions.set(sessionId, guest);
  return signedIn(guest, sessionId);
}

/** Who sends the request; nobody without a valid session. */
export function senderOf({ headers }: ApiRequest) {
  const sessionId = text(headers['sid']);
  const member = sessions.get(sessionId);
  return member && signedIn(member, sessionId);
}

/** The sender, else the guest of the device. */
export function senderOrGuest(request: ApiRequest, deviceId: string) {
  return senderOf(request) ?? guestOf(deviceId);
}

export function requireMember(request: ApiRequest) {
  const member = senderOf(request);
  if (!member || member.guest) throw new ApiError(401, 'SIGN_IN', 'Please sign in first.');
  return member;
}

export const memberRoutes: Routes = {
  'POST /api/v1/store/devicelogin.json': ({ body }) => ({ data: guestOf(text(body['deviceId'])) }),
  'GET /api/v1/store/member/me.json': (request) => ({ data: requireMember(request) }),
  'GET /api/v1/crm/member.json': (request) => ({ data: requireMember(request) }),

  'POST /api/v1/store/login.json': ({ body }) => {
    if (body['code'] !== 'demo') throw new ApiError(401, 'WRONG_CODE', 'This member code is not valid.');
    const sessionId = randomUUID();
    sessions.set(sessionId, demoMember);
    return { data: signedIn(demoMember, sessionId) };
  },

  'POST /api/v1/store/logout.json': logout,
  'GET /api/v1/store/logout.json': logout,
};

/** The session that the printed links use stays valid. */
function logout({ headers }: ApiRequest) {
  const sessionId = text(headers['sid']);
  if (sessionId !== 'demo') sessions.delete(sessionId);
  return { data: { success: true } };
}
