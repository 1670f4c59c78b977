import { Injectable } from '@angular/core';

export type ScreenClass = 'mobile' | 'tablet' | 'desktop';

/** What the shell knows about the installed app. */
export interface AppInfo {
  id?: string;
  version?: string;
}

/** Where the app runs, how wide the screen is and which channel requests and orders name. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  static isSDK(): boolean {
    throw new Error('not built yet');
  }

  platform: ScreenClass | 'kiosk' = 'mobile';
  platformClasses: ScreenClass = 'mobile';
  menuChannel: string | undefined = 'mobile';
  source: string | undefined;
  container: string | undefined;
  network: string | undefined;
  referral: string | undefined;
  onpremise = false;
  platformLimited = false;

  isMobile(): boolean {
    throw new Error('not built yet');
  }

  isTablet(): boolean {
    throw new Error('not built yet');
  }

  isDesktop(): boolean {
    throw new Error('not built yet');
  }

  isKiosk(): boolean {
    throw new Error('not built yet');
  }

  updateLayout(): void {
    throw new Error('not built yet');
  }

  checkLimited(_classes?: string[]): void {
    throw new Error('not built yet');
  }

  redrawUI(): void {
    throw new Error('not built yet');
  }

  isNative(): boolean {
    throw new Error('not built yet');
  }

  isSDK(): boolean {
    return PlatformService.isSDK();
  }

  isApp(): boolean {
    throw new Error('not built yet');
  }

  isAliApp(): boolean {
    throw new Error('not built yet');
  }

  isEmbedded(): boolean {
    throw new Error('not built yet');
  }

  isOnPremise(): boolean {
    throw new Error('not built yet');
  }

  getReferral(): string | null {
    throw new Error('not built yet');
  }

  getQrId(): string | null {
    throw new Error('not built yet');
  }

  getAlipayAppId(): string | null {
    throw new Error('not built yet');
  }

  isTestBuild(): boolean {
    throw new Error('not built yet');
  }

  getNativePlatform(): 'ios' | 'android' | 'web' {
    throw new Error('not built yet');
  }

  getMenuChannel(): string {
    throw new Error('not built yet');
  }

  getChannel(): string | undefined {
    throw new Error('not built yet');
  }

  getSource(): string {
    throw new Error('not built yet');
  }

  getContainer(): string | undefined {
    throw new Error('not built yet');
  }

  setContainer(_value: string): void {
    throw new Error('not built yet');
  }

  getAppInfo(): Promise<AppInfo> {
    throw new Error('not built yet');
  }

  getAppInfoInstant(): AppInfo | null {
    throw new Error('not built yet');
  }

  getVersion(): string {
    throw new Error('not built yet');
  }

  openExternalLink(_url: string): void {
    throw new Error('not built yet');
  }

  openSettingsPage(): Promise<void> {
    throw new Error('not built yet');
  }
}
