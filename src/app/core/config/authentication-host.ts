import { isDevMode } from '@angular/core';
import { edition } from './edition';

/** Serves the context document and some sign-in requests. */
export function authenticationHost(): string {
  return isDevMode() ? edition.hosts.authenticationTest : edition.hosts.authentication;
}
