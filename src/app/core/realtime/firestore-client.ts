import { FirebaseApp, FirebaseOptions, getApps, initializeApp } from 'firebase/app';
import type { Auth, User } from 'firebase/auth';
import { doc, getFirestore, onSnapshot } from 'firebase/firestore';
import type { DocumentAddress } from './document-address';

/** A connection to one database; without a name it is the client's default one. */
export interface Connection {
  name?: string;
  options: FirebaseOptions;
}

export type Stop = () => void;

/** Calls back with the data of each change, until stopped. */
export function listenToDocument(
  connection: Connection,
  { collection, id }: DocumentAddress,
  onData: (data: Record<string, unknown>) => void,
): Stop {
  return onSnapshot(
    doc(getFirestore(appOf(connection)), collection, id),
    (snapshot) => {
      const data = snapshot.data();
      if (data) onData(data);
    },
    (error) => console.warn('Realtime document lost', error.code),
  );
}

/** Signs in without a name when nobody is signed in yet; calls back with each user. */
export async function signInAnonymous(
  connection: Connection,
  isNative: boolean,
  callback: (user?: User) => void,
): Promise<Stop> {
  const { onAuthStateChanged, signInAnonymously } = await import('firebase/auth');
  const auth = await authOf(connection, isNative);
  return onAuthStateChanged(auth, (user) => {
    if (user) callback(user);
    else
      signInAnonymously(auth).then(
        () => callback(),
        (error: { code?: string }) => console.warn('Anonymous sign-in failed', error.code),
      );
  });
}

export async function signInWithToken(
  connection: Connection,
  isNative: boolean,
  token: string,
  force: boolean,
  callback: (user?: User) => void,
): Promise<Stop> {
  const { onAuthStateChanged, signInWithCustomToken } = await import('firebase/auth');
  const auth = await authOf(connection, isNative);
  let isForced = force;
  return onAuthStateChanged(auth, (user) => {
    if (user && !isForced) return callback(user);
    isForced = false;
    signInWithCustomToken(auth, token).then(
      () => callback(),
      (error: { code?: string }) => console.warn('Sign-in with a token failed', error.code),
    );
  });
}

async function authOf(connection: Connection, isNative: boolean): Promise<Auth> {
  const { getAuth, indexedDBLocalPersistence, initializeAuth } = await import('firebase/auth');
  const app = appOf(connection);
  if (!isNative) return getAuth(app);
  try {
    // The shell's web view has no place for the pop-up that the default brings along.
    return initializeAuth(app, { persistence: indexedDBLocalPersistence });
  } catch {
    return getAuth(app); // already made
  }
}

function appOf({ name = '[DEFAULT]', options }: Connection): FirebaseApp {
  return getApps().find((app) => app.name === name) ?? initializeApp(options, name);
}
