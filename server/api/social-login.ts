import { type Account, accountOfToken, addAccount } from '../data/accounts';
import { ApiError, Reply, text, type ApiRequest, type Routes } from '../http';
import { signIn } from './members';

/** By the provider and its id of the guest. */
const linked = new Map<string, Account>();

const credential = ['header', Buffer.from('{"sub":"demo"}').toString('base64url'), 'signature'].join('.');

/** Always Mei Lin. */
const googleScript = `
let signedIn;
window.google = { ...window.google, accounts: { id: {
  initialize: ({ callback }) => (signedIn = callback),
  renderButton(host) {
    const button = document.createElement('div');
    button.setAttribute('role', 'button');
    button.onclick = () => signedIn({ credential: '${credential}' });
    host.replaceChildren(button);
  },
} } };`;

/** Somebody new with every load of the page. */
const facebookScript = `
const user = { userID: 'fb' + Math.random().toString().slice(2), accessToken: 'demo' };
let current = null;
window.FB = {
  init() {},
  getAuthResponse: () => current,
  logout: (done) => done((current = null)),
  login: (done) => done({ authResponse: (current = user) }),
};`;

function logIn(idField: string) {
  return ({ body }: ApiRequest) => {
    const id = text(body[idField]);
    if (!id || !body['token']) throw new ApiError(401, 'WRONG_TOKEN', 'The provider has not signed you in.');
    const key = `${idField} ${id}`;
    const account =
      accountOfToken(id) ??
      linked.get(key) ??
      addAccount({ firstName: 'Sam', lastName: 'Lee', name: 'Sam Lee', method: 'social' });
    linked.set(key, account);
    const { sessionId, ...member } = signIn(account);
    return { data: member, sessionId };
  };
}

/** Stands in for the providers too: they agree at once. */
export const socialLoginRoutes: Routes = {
  /** Signs in with Google. Answers with {@link Member}. */
  'POST /api/v1/store/glogin.json': logIn('googleId'),
  /** Signs in with Facebook. Answers with {@link Member}. */
  'POST /api/v1/store/flogin.json': logIn('facebookId'),
  /** Signs in with Apple. Answers with {@link Member}. */
  'POST /api/v1/store/applelogin.json': logIn('appleId'),
  'GET /api/demo/login/google.js': () => Reply.script(`{${googleScript}}`),
  'GET /api/demo/login/facebook.js': () => Reply.script(`{${facebookScript}}`),
};
