import { Injectable, inject } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { withPlugin, type AppleSignIn } from './shell-plugins';

/** Signing in with an Apple account, which only the phone shell offers. */
@Injectable({ providedIn: 'root' })
export class NativeAppleSignInService {
  /** The installed app, which the sign-in has to name. */
  appId?: string;

  constructor() {
    inject(PlatformService)
      .getAppInfo()
      .then(
        ({ id }) => (this.appId = id),
        (error: unknown) => console.warn('No app information', error),
      );
  }

  async isAvailable(): Promise<boolean> {
    try {
      const answer = await withPlugin('AppleSignIn', (plugin) => plugin.isAvailable());
      return !!answer?.available;
    } catch {
      return false;
    }
  }

  login(): Promise<AppleSignIn | undefined> {
    return withPlugin('AppleSignIn', (plugin) => plugin.login());
  }
}
