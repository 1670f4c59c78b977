import { InjectionToken } from '@angular/core';

/** One brand's app keeps the older look and ways of the reward pages. Dialogs don't see this token: hand it over in their data. */
export const REWARD_BUILD = new InjectionToken<'current' | 'classic'>('REWARD_BUILD', {
  factory: () => 'current',
});
