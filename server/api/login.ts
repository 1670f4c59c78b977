import { randomUUID } from 'node:crypto';
import {
  type Account,
  type Contact,
  ONE_TIME_CODE,
  accountOf,
  accountOfToken,
  addAccount,
  findAccount,
  join,
} from '../data/accounts';
import { brandDocument, brandPlan } from '../data/brands';
import type { Member, Membership } from '../data/member';
import { ApiError, Reply, text, type ApiRequest, type Routes } from '../http';
import { requireAccount, requireMember, senderOf, signIn } from './members';

type Fields = Record<string, unknown>;

/** Ids of an outside loyalty programme that can be linked to an order. */
const knownCodes = new Set(['912340000012345']);
/** What a member may set in the profile. */
const profileFields = [
  ...['firstName', 'lastName', 'nickname', 'email', 'countryCode', 'phone'],
  ...['gender', 'birthdate', 'region', 'address', 'occupation', 'education'],
];

/** The contacts whose code was right, by the token that proves it. */
const verified = new Map<string, Contact>();
/** Member ids by the token that allows a new password. */
const resets = new Map<string, string>();
/** Card numbers by the token that allows binding them. */
const bindings = new Map<string, string>();
const boundCards = new Set(['900002']);
/** Registrations of a card programme that wait for their code, by contact. */
const waiting = new Map<string, Fields>();

function contactOf(fields: Fields, type = fields['mode'] ?? fields['type']): Contact {
  const email = text(fields['email']).trim().toLowerCase();
  return type === 'phone' || !email
    ? { countryCode: text(fields['countryCode']), phone: text(fields['phone']) }
    : { email };
}

function requireContact(fields: Fields, type?: string): Contact {
  const contact = contactOf(fields, type);
  if (!contact.email && !contact.phone)
    throw new ApiError(400, 'NO_CONTACT', 'Please enter your phone number or e-mail address.');
  return contact;
}

function known(account: Account | undefined): Account {
  // The app tells this refusal by its message.
  if (!account) throw new ApiError(401, 'MEMBER_NOT_FOUND', 'MEMBER_NOT_FOUND');
  return account;
}

function checkCode(code: unknown): void {
  if (text(code) !== ONE_TIME_CODE) throw new ApiError(401, 'WRONG_CODE', 'This code is not right.');
}

function newPassword(value: unknown): string {
  const password = text(value);
  if (password.length < 8 || !/\d/.test(password) || !/[a-z]/i.test(password))
    throw new ApiError(400, 'WEAK_PASSWORD', 'A password needs 8 characters, with a letter and a digit.');
  return password;
}

function checkIsFree(contact: Contact, own?: Account): void {
  const holder = findAccount(contact);
  if (holder && holder !== own)
    throw new ApiError(409, 'ALREADY_REGISTERED', 'There is an account with these details. Please log in.');
}

/** An account that can't sign in before it has been through the registration form. */
function isUnfinished(account: Account | undefined): account is Account {
  return !!account && !account.member.flow?.includes('login');
}

function fillProfile(member: Member, fields: Fields): void {
  // A form has no other way to say that a choice was taken back.
  for (const name of profileFields)
    if (name in fields) member[name] = text(fields[name] === 'null' ? '' : fields[name]).trim();
  member.name =
    [member['firstName'], member['lastName']].filter(Boolean).join(' ') || text(member['nickname']);
  member.flow = member['firstName'] && member.email && member.phone ? 'login' : 'login,fillprofile';
}

/** Whoever isn't asked keeps what was said before. */
function takeNewsWish(membership: Membership | undefined, wish: unknown): void {
  if (membership && wish !== undefined) membership['marketing'] = String(wish) === 'true';
}

/** An e-mail address belongs to one account. Phones don't: a demo account and its copies share theirs. */
function changeProfile(account: Account, fields: Fields): void {
  const holder = text(fields['email']) ? findAccount(contactOf(fields, 'email')) : undefined;
  if (holder && holder !== account)
    throw new ApiError(409, 'ALREADY_REGISTERED', 'This e-mail address belongs to another account.');
  fillProfile(account.member, fields);
}

function programmeOf(fields: Fields): { type?: string; verificationType?: string } {
  return brandDocument(brandPlan(fields['brandId'])?.id).context.crm;
}

function checkCard(card: string) {
  if (boundCards.has(card)) return { exist: { code: true } };
  if (!/^900001\d*$/.test(card)) return { exist: { code: knownCodes.has(card) } };
  const token = randomUUID();
  bindings.set(token, card);
  return { exist: { code: true }, token };
}

function checkAccount(request: ApiRequest) {
  const { body } = request;
  if (body['code']) return { data: checkCard(text(body['code'])) };
  const contact = contactOf(body);
  const asksForOwn = !body['mode'] && !contact.email && !contact.phone;
  const member = asksForOwn ? senderOf(request) : findAccount(contact)?.member;
  const exist = {
    email: !!member?.email && !contact.phone,
    phone: !!member?.phone && !contact.email,
    membership: !!member?.membership,
  };
  const brand = brandDocument(brandPlan(body['brandId'])?.id);
  const all = brand.context.agreements as { trigger?: string[] }[] | undefined;
  const agreements = all?.filter(({ trigger }) => trigger?.includes('login'));
  return { data: { exist, flow: member?.flow ?? 'register', agreements } };
}

function accountOfLogin(fields: Fields): Account {
  if (fields['type'] === 'otp') {
    checkCode(fields['otp']);
    return known(findAccount(contactOf(fields)));
  }
  if ('code' in fields) {
    const account = accountOfToken(text(fields['code']));
    if (!account) throw new ApiError(401, 'WRONG_CODE', 'This member code is not valid.');
    return account;
  }
  const username = text(fields['username']);
  const contact = username.includes('@')
    ? { email: username }
    : contactOf({ ...fields, phone: username }, 'phone');
  const account = known(findAccount(contact));
  if (!account.password || fields['password'] !== account.password)
    throw new ApiError(401, 'WRONG_PASSWORD', 'The password is not right.');
  return account;
}

function logIn({ query, body }: ApiRequest) {
  return { data: signIn(accountOfLogin({ ...Object.fromEntries(query), ...body })) };
}

/** No message leaves the demo: every code is the same. */
function sendOrVerifyCode({ query, body }: ApiRequest, type: string) {
  const contact = requireContact(body, type);
  if ((body['action'] ?? query.get('action')) !== 'verify') return { data: { success: true } };
  checkCode(body['code']);
  const token = randomUUID();
  verified.set(token, contact);
  completeWaiting(contact, token);
  const account = findAccount(contact);
  return { data: { success: true }, token, ...(isUnfinished(account) && { member: account.member }) };
}

/** A card programme takes the details first, and makes the account when the code is right. */
function awaitCode(fields: Fields): void {
  const contact = requireContact(fields, programmeOf(fields).verificationType);
  const holder = findAccount(contact);
  const unfinished = isUnfinished(holder) ? holder : undefined;
  for (const type of ['email', 'phone']) checkIsFree(contactOf(fields, type), unfinished);
  if (!unfinished) newPassword(fields['password']);
  const given = Object.entries(fields).filter(([, value]) => value);
  waiting.set(JSON.stringify(contact), Object.fromEntries(given));
}

function completeWaiting(contact: Contact, token: string): void {
  const fields = waiting.get(JSON.stringify(contact));
  if (!fields) return;
  register({ ...fields, token });
  waiting.delete(JSON.stringify(contact));
  if (fields['memberId']) boundCards.add(text(fields['memberId']));
}

function bindCard(fields: Fields) {
  const card = text(fields['memberId']);
  if (bindings.get(text(fields['token'])) !== card || boundCards.has(card))
    throw new ApiError(400, 'CARD_NOT_FREE', 'Please enter your card number again.');
  awaitCode(fields);
  return { success: true };
}

function startRegistration({ query, body }: ApiRequest) {
  const fields = { ...Object.fromEntries(query), ...body };
  const contact = requireContact(fields);
  const account = findAccount(contact);
  if (fields['verify'] !== 'quickregister') {
    checkIsFree(contact, isUnfinished(account) ? account : undefined);
    if (programmeOf(fields).type === 'quantrel') awaitCode(fields);
    return { data: { id: account?.member.id ?? randomUUID() } };
  }
  checkIsFree(contact);
  const password = fields['password'] ? newPassword(fields['password']) : undefined;
  const added = addAccount({ ...contact, flow: 'login,fillprofile' }, password);
  takeNewsWish(join(added.member), fields['marketingBrand']);
  return { data: signIn(added) };
}

function register(fields: Fields) {
  const token = text(fields['token']);
  const proven = verified.get(token);
  const contacts = [contactOf(fields, 'email'), contactOf(fields, 'phone')];
  // A code may have gone to the number with the "0" that is dialled before it.
  const dialled = contactOf({ ...fields, phone: `0${text(fields['phone'])}` }, 'phone');
  if (![...contacts, dialled].some((contact) => JSON.stringify(contact) === JSON.stringify(proven)))
    throw new ApiError(400, 'NOT_VERIFIED', 'Please enter the code that we sent you first.');
  const holder = findAccount(proven ?? {});
  const unfinished = isUnfinished(holder) ? holder : undefined;
  for (const contact of contacts)
    if (!unfinished || !contact.phone || contact.phone !== unfinished.member.phone)
      checkIsFree(contact, unfinished);
  const password = fields['password'] ? newPassword(fields['password']) : unfinished?.password;
  const account = Object.assign(unfinished ?? addAccount({}), { password });
  fillProfile(account.member, fields);
  account.member.flow = 'login';
  takeNewsWish(join(account.member), fields['marketing']);
  verified.delete(token);
  return signIn(account);
}

function resetPassword({ body }: ApiRequest) {
  if (body['action'] === 'resetByOtp') {
    const token = text(body['token']);
    const account = accountOf(resets.get(token) ?? '');
    if (!account) throw new ApiError(400, 'NOT_VERIFIED', 'Please ask for a new code.');
    if (body['password'] !== body['confirm']) throw new ApiError(400, 'NOT_EQUAL', 'The passwords differ.');
    account.password = newPassword(body['password']);
    resets.delete(token);
    return { data: { success: true } };
  }
  const { member } = known(findAccount(requireContact(body)));
  if (body['action'] !== 'verifyByOtp') return { data: { success: true, cardNo: member.membership?.id } };
  checkCode(body['token']);
  const token = randomUUID();
  resets.set(token, member.id);
  return { data: { token }, token };
}

/** The checks and one-time codes of signing in. */
export const loginRoutes: Routes = {
  /** Whether an account exists, and how it signs in. Answers with {@link AccountCheck}. */
  'POST /api/v1/login/check.json': checkAccount,
  /** Signs a member in. Answers with {@link Member}. */
  'POST /api/v1/store/login.json': logIn,
  /** Signs a member in on the member pages. Answers with {@link Member}. */
  'POST /api/v1/crm/login.json': logIn,
  /** Signs in by a session or token of a link. Answers with {@link Member}. */
  'GET /api/v1/crm/login.json': logIn,

  /** Leads to a partner's login, which comes back to `redirectUri`. Answers with a redirect. */
  // The partner's login agrees at once, and leads to no other site than this one.
  'GET /api/v1/crm/oauth.json': ({ query }) => {
    const back = new URLSearchParams(/\?(.*)/.exec(query.get('redirectUri') ?? '')?.[1]);
    back.set('code', 'demo');
    return Reply.redirect(`/auth/verify?${back}`);
  },

  /** Sends a one-time code to a phone, or checks it. Answers with the same as by e-mail. */
  'POST /api/v1/crm/smsverify.json': (request) => sendOrVerifyCode(request, 'phone'),
  /** Sends a one-time code for a registration, or checks it. Answers with the same as by e-mail. */
  'POST /api/v1/menu/member/sms.json': (request) => sendOrVerifyCode(request, 'phone'),
  /** Sends a one-time code by e-mail, or checks it. Answers with a `token` beside `data`, once the code was right. */
  'POST /api/v1/crm/emailverify.json': (request) => sendOrVerifyCode(request, 'email'),
  /** Sends a link or code for a new password, or sets it. Answers with a `token` beside `data`, once the code was right. */
  'POST /api/v1/store/password.json': resetPassword,

  /** Begins a registration. Answers with `id`, or with `verify=quickregister` {@link Member}. */
  'POST /api/v1/menu/member.json': startRegistration,
  /** Ends a registration, or completes the member's record. Answers with {@link Member}. */
  'PUT /api/v1/menu/member.json': (request) => {
    const { body } = request;
    if ('memberId' in body && programmeOf(body).type === 'quantrel') return { data: bindCard(body) };
    const isNew = 'join' in body || ('token' in body && senderOf(request)?.guest !== false);
    if (isNew) return { data: register(body) };
    changeProfile(requireAccount(request), body);
    return { data: requireMember(request) };
  },

  /** Changes the member's record. Answers with {@link Member}. */
  'PUT /api/v1/crm/member.json': (request) => {
    const account = requireAccount(request);
    changeProfile(account, request.body);
    takeNewsWish(account.member.membership, request.body['marketing']);
    return { data: requireMember(request) };
  },

  /** The member's membership. Answers with a list with the one {@link Membership}. */
  'GET /api/v1/reward/membership.json': (request) => {
    const { membership } = requireMember(request);
    return { data: membership ? [membership] : [] };
  },
  /** Joins the membership programme. Answers with `membership` beside `data`: {@link Membership}. */
  'POST /api/v1/reward/activity.json': (request) => {
    const membership = join(requireAccount(request).member);
    takeNewsWish(membership, request.body['marketing']);
    return { data: { type: 'join' }, membership };
  },
};
