export type NativePlatform = 'ios' | 'android' | 'web';

interface Bridge {
  isNativePlatform?(): boolean;
  getPlatform?(): string;
}

/** The phone shell around the page. It puts its bridge on the page before any script runs. */
export function shellPlatform(): NativePlatform {
  const bridge = (window as { Capacitor?: Bridge }).Capacitor;
  if (!bridge?.isNativePlatform?.()) return 'web';
  return bridge.getPlatform?.() === 'ios' ? 'ios' : 'android';
}

export function inShell(): boolean {
  return shellPlatform() !== 'web';
}

export function inMiniProgram(): boolean {
  return /miniprogram|alipayide/i.test(navigator.userAgent);
}
