import type { MemberContext } from '../../../core/context/member-context';

interface HostService {
  turnOnBrightness?(): void;
  turnOffBrightness?(): void;
  triggerLightHaptics?(): void;
}

/** What the app around the member pages can do with the device; on the web, nothing. */
export function hostService(context: MemberContext): HostService {
  return context.app?.['externalService'] ?? {};
}
