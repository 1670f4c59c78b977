import { ApplicationRef, Injectable, Injector, NgZone, inject, isDevMode } from '@angular/core';
import { pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from '../storage/local-storage-helper';
import { isOpenable } from './outside-links';
import { inMiniProgram, type NativePlatform } from './shell';
import { probeWebp } from './webp';

export type ScreenClass = 'mobile' | 'tablet' | 'desktop';

/** What the shell knows about the installed app. */
export interface AppInfo {
  id?: string;
  version?: string;
}

declare global {
  interface Window {
    /** 1 inside the host SDK container. */
    isSDK?: number | string;
  }
}

const TABLET_WIDTH = 600;
const DESKTOP_WIDTH = 840;
const CONTAINER_KEY = 'miniContainer';

/** Where the app runs, how wide the screen is and which channel requests and orders name. */
@Injectable({ providedIn: 'root' })
export class PlatformService {
  static isSDK(): boolean {
    return Number(window.isSDK) === 1;
  }

  /** The screen class, or "kiosk" on a kiosk. */
  platform: ScreenClass | 'kiosk' = 'mobile';
  platformClasses: ScreenClass = 'mobile';
  menuChannel: string | undefined = 'mobile';
  source: string | undefined;
  container: string | undefined;
  network: string | undefined;
  referral: string | undefined;
  onpremise = false;
  /** The page is not meant for a screen of this size. */
  platformLimited = false;

  /** Kept: asking the window lays the whole page out, and templates ask often. */
  private width = window.innerWidth;

  private readonly injector = inject(Injector);
  private readonly qrId = query('qrId');
  private readonly alipayAppId = query('alipayAppId');

  constructor() {
    inject(NgZone).runOutsideAngular(() =>
      window.addEventListener('resize', () => (this.width = window.innerWidth)),
    );
    this.readAddress();
    // The page of a kiosk says so before the app starts.
    if (pageGlobal().platform === 'kiosk') this.platform = 'kiosk';
    this.setScreenClass(this.measure());
    void probeWebp();
  }

  get webp(): boolean {
    return !!pageGlobal().webp;
  }

  isMobile(): boolean {
    return this.width < TABLET_WIDTH;
  }

  isTablet(): boolean {
    return this.width >= TABLET_WIDTH && this.width < DESKTOP_WIDTH;
  }

  isDesktop(): boolean {
    return this.width >= DESKTOP_WIDTH;
  }

  isKiosk(): boolean {
    return this.platform === 'kiosk';
  }

  /** Measures the screen again after a resize. */
  updateLayout(): void {
    const screen = this.measure();
    if (screen !== this.platformClasses) this.setScreenClass(screen);
  }

  checkLimited(classes?: string[]): void {
    if (!classes?.length) return;
    this.platformLimited = !(
      (classes.includes('mobile') && this.isMobile()) ||
      (classes.includes('tablet') && this.isTablet())
    );
  }

  redrawUI(): void {
    this.injector.get(ApplicationRef).tick();
  }

  isNative(): boolean {
    return false;
  }

  isSDK(): boolean {
    return PlatformService.isSDK();
  }

  isApp(): boolean {
    return this.menuChannel === 'app';
  }

  isAliApp(): boolean {
    return inMiniProgram();
  }

  isEmbedded(): boolean {
    return this.isAliApp();
  }

  isOnPremise(): boolean {
    return this.referral === 'scan';
  }

  getReferral(): string | null {
    return this.referral ?? null;
  }

  getQrId(): string | null {
    return this.qrId;
  }

  getAlipayAppId(): string | null {
    return this.alipayAppId || query('alipayAppId');
  }

  isTestBuild(): boolean {
    return isDevMode();
  }

  getNativePlatform(): NativePlatform {
    return 'web';
  }

  getMenuChannel(): string {
    if (this.isAliApp()) return 'miniapp';
    return this.isSDK() ? 'app' : this.menuChannel || 'mobile';
  }

  getChannel(): string | undefined {
    if (this.isAliApp() || this.getSource() === 'miniapp') return 'miniapp';
    return this.isSDK() ? 'app' : this.menuChannel;
  }

  getSource(): string {
    if (this.isSDK()) return 'app';
    return this.source || (this.isAliApp() ? 'miniapp' : 'mobile');
  }

  getContainer(): string | undefined {
    if (this.container || !this.isAliApp()) return this.container;
    const known = LocalStorageHelper.getLocal<string>(CONTAINER_KEY);
    if (known) return known;
    const named = query('container');
    if (named) this.setContainer(named);
    return this.container;
  }

  setContainer(value: string): void {
    this.container = value;
    LocalStorageHelper.setLocal(CONTAINER_KEY, value);
  }

  getAppInfo(): Promise<AppInfo> {
    return Promise.resolve({});
  }

  getAppInfoInstant(): AppInfo | null {
    return null;
  }

  getVersion(): string {
    return pageGlobal().version || 'unknown';
  }

  openExternalLink(url: string): void {
    if (isOpenable(url)) window.open(url, '_blank', 'noopener');
  }

  openSettingsPage(): Promise<void> {
    return Promise.resolve();
  }

  private readAddress(): void {
    const page = pageGlobal();
    if (query('network') === 'cn' || location.host.includes('.cn')) page.network = this.network = 'cn';
    if (query('onpremise') === 'true') {
      this.onpremise = true;
      page.referral = this.referral = 'scan';
    }
    const channel = query('channel');
    if (channel && !this.isSDK()) this.menuChannel = this.source = channel;
    this.container = query('container') || undefined;
  }

  private measure(): ScreenClass {
    if (this.isMobile() || this.isAliApp()) return 'mobile';
    return this.isTablet() ? 'tablet' : 'desktop';
  }

  private setScreenClass(screen: ScreenClass): void {
    if (!this.isKiosk()) this.platform = screen;
    this.platformClasses = screen;
    pageGlobal().platform = screen;
    document.body.classList.remove('plt-mobile', 'plt-tablet', 'plt-desktop');
    document.body.classList.add(`plt-${screen}`);
  }
}

function query(name: string): string | null {
  return new URLSearchParams(location.search).get(name);
}
