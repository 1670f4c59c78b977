import { edition } from '../../../core/config/edition';
import { withPlugin } from '../../../device/native/shell-plugins';
import { loadOutsideScript } from '../../../payment/framework/base/outside-script';

/** Whom a provider has signed in, and its proof for the backend. */
export interface SocialAccount {
  id?: string;
  token?: string;
}

interface GoogleClient {
  initialize(options: { client_id: string; callback(response: { credential: string }): void }): void;
  renderButton(host: HTMLElement, options: { type: 'icon' }): void;
}

interface FacebookAnswer {
  authResponse?: { userID: string; accessToken: string } | null;
}

export interface FacebookClient {
  init(options: { appId: string; version: string; status: boolean }): void;
  getAuthResponse(): FacebookAnswer['authResponse'];
  logout(done: () => void): void;
  login(done: (answer: FacebookAnswer) => void, options: { scope: string }): void;
}

const providers = window as unknown as { google: { accounts: { id: GoogleClient } }; FB: FacebookClient };
const permissions = ['public_profile', 'email'];
const ignore = () => undefined;

/** Draws Google's own button into the host; only a click on that one opens its window. */
export async function renderGoogleButton(
  clientId: string,
  host: HTMLElement,
  signedIn: (account: SocialAccount) => void,
): Promise<void> {
  await loadOutsideScript(edition.signInScripts.google);
  const client = providers.google.accounts.id;
  client.initialize({
    client_id: clientId,
    callback: ({ credential }) => {
      const id = subjectOf(credential);
      if (id) signedIn({ id, token: credential });
    },
  });
  client.renderButton(host, { type: 'icon' });
}

/** The signature is the backend's to check. */
function subjectOf(credential: string): string | undefined {
  try {
    const payload = credential.split('.')[1].replaceAll('-', '+').replaceAll('_', '/');
    return (JSON.parse(atob(payload)) as { sub?: string }).sub;
  } catch {
    return undefined;
  }
}

export async function loadFacebook(appId: string): Promise<FacebookClient> {
  await loadOutsideScript(edition.signInScripts.facebook);
  providers.FB.init({ appId, version: 'v21.0', status: false });
  return providers.FB;
}

/** Nothing when the guest closes Facebook's window. */
export function facebookAccountOnWeb(client: FacebookClient): Promise<SocialAccount | undefined> {
  return new Promise((resolve) => {
    const logIn = () =>
      client.login(
        ({ authResponse }) =>
          resolve(authResponse ? { id: authResponse.userID, token: authResponse.accessToken } : undefined),
        { scope: permissions.join() },
      );
    if (client.getAuthResponse()) client.logout(logIn);
    else logIn();
  });
}

/** Signing out first lets the guest choose another account. */
export function googleAccountInShell(): Promise<SocialAccount | undefined> {
  return withPlugin('GoogleAuth', async (plugin) => {
    await plugin.signOut().catch(ignore);
    const user = await plugin.signIn();
    const token = user?.authentication?.idToken;
    return user?.id && token ? { id: user.id, token } : undefined;
  });
}

export function facebookAccountInShell(): Promise<SocialAccount | undefined> {
  return withPlugin('FacebookLogin', async (plugin) => {
    await plugin.logout().catch(ignore);
    let access = (await plugin.getCurrentAccessToken().catch(ignore))?.accessToken;
    if (!access?.userId || !access.token || access.isExpired)
      access = (await plugin.login({ permissions })).accessToken;
    return access ? { id: access.userId, token: access.token } : undefined;
  });
}
