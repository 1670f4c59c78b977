import type { Location } from '@angular/common';
import { signal } from '@angular/core';
import type { NavigationExtras, Router } from '@angular/router';
import { navigationEnd } from './navigation-end';
import { tableParams } from './table-params';
import { isAux, pagePath, paramsToObject, withoutQuery } from './url-params';

export interface CloseOptions {
  /** Page to open once the modals are gone. */
  forwardUrl?: string;
  extras?: NavigationExtras;
  actionAfterClosed?: () => void;
}

/** Handed to a modal page by its opener. Both hold the same record, so changes are seen on either side. */
// Every modal has an input of its own.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type AuxInput = Record<string, any>;

/** Router options of a modal, and flags that travel with it. */
export interface AuxExtras extends NavigationExtras {
  /** False keeps the modal open after it has answered. */
  autoClose?: boolean;
  [flag: string]: unknown;
}

/** One opened modal. */
export interface AuxProfile {
  id?: number;
  path?: string;
  input?: AuxInput;
  extras?: AuxExtras;
  /** Shown at the bottom of the screen. */
  type?: 'bottom';
}

/** Router options of a page. */
export interface PageExtras extends NavigationExtras {
  /** The page in view has nothing left to show: what is opened above it meanwhile doesn't keep the guest from this one. */
  insists?: boolean;
}

interface EntryState {
  /** How many modals are open in this history entry. */
  auxDepth?: number;
  /** Profile of the top one. */
  auxId?: number;
}

/** Wait of a page that opens after the browser has gone back over the modals. */
const BEFORE_NEXT_PAGE = 300;
const AFTER_CLOSING = 50;
/** The browser says nothing when there is no entry to go back to. */
const LONGEST_STEP = 1000;
/** Below a modal there is one, and a slow step that came after the wait would cancel what has been opened since. */
const LONGEST_MODAL_STEP = 5000;
const DIRECTORY = /^\/?directory\//;

/** The open modals: one browser-history entry each, so that the back button closes them one by one. */
export class ModalStack {
  /** Another page follows the modals that close: a dish tapped meanwhile on the present one would be lost with it. */
  readonly isLeaving = signal(false);

  // Shared by every instance: the shell brings a routing service of its own.
  private static auxCounter = 1;
  private static readonly auxCache = new Map<number, AuxProfile>();

  private stepping: Promise<unknown> = Promise.resolve();
  isStepping = false;
  /** The page that waits for the browser to go back over the modals, and what is to open over it. */
  private nextPage?: { openModal?: () => void };

  constructor(
    private readonly routing: { navigate(path: string, extras: NavigationExtras): void },
    private readonly router: Router,
    private readonly location: Location,
    private readonly announceClosed: (closedAuxUrl: string) => void,
  ) {}

  navigate(path: string, extras: PageExtras): void {
    const go = async () => {
      const page = pagePath(this.router.url);
      const hasArrived = await this.router.navigate(
        [{ outlets: { primary: withoutQuery(path).replace(/^\//, ''), modal: null } }],
        {
          ...extras,
          queryParams: {
            ...tableParams(path),
            ...paramsToObject(path),
            ...extras.queryParams,
          },
          queryParamsHandling: extras.queryParamsHandling ?? 'merge',
        },
      );
      if (hasArrived || !extras.insists || !this.router.currentNavigation()) return;
      await navigationEnd(this.router);
      if (pagePath(this.router.url) === page) this.navigate(path, extras);
    };
    if (this.isStepping && this.isOpen())
      return this.leave(BEFORE_NEXT_PAGE, () => this.navigate(path, extras));
    const auxDepth = this.depth;
    if (!this.isOpen() || !auxDepth) return void go();
    this.stepBack(auxDepth);
    this.clearCache();
    const page: typeof this.nextPage = (this.nextPage = {});
    const arrived = () => {
      if (this.nextPage !== page) return;
      this.nextPage = undefined;
      if (!this.router.currentNavigation()) page.openModal?.();
    };
    this.leave(BEFORE_NEXT_PAGE, () => void go().finally(arrived));
  }

  open(path: string, input: AuxInput, extras: AuxExtras, type?: 'bottom'): void {
    // The coming page would close it. Only the directory waits: other modals belong to the page that is being left.
    if (this.nextPage && DIRECTORY.test(path)) {
      this.nextPage.openModal = () => this.open(path, input, extras, type);
      return;
    }
    const id = ModalStack.auxCounter++;
    if (!this.isOpen()) this.clearCache();
    this.saveProfile(id, { id, path, input, extras, ...(type && { type }) });
    const auxDepth = this.depth;
    extras.state = Object.assign(extras.state ?? {}, {
      // One that takes the history entry of another adds no step to go back over.
      auxDepth: extras.replaceUrl && auxDepth ? auxDepth : auxDepth + 1,
      auxId: id,
    });
    extras.queryParamsHandling = 'merge';
    void this.router.navigate([{ outlets: { modal: path.replace(/^\//, '') } }], extras);
  }

  get depth(): number {
    return this.state().auxDepth ?? 0;
  }

  closeAll(options: CloseOptions): void {
    if (this.canClose()) {
      const auxDepth = this.depth;
      // Read now: the address changes when the browser has gone back.
      const closedAuxUrl = this.router.url;
      this.stepBack(auxDepth || 1);
      if (auxDepth) this.clearCache();
      this.announceClosed(closedAuxUrl);
    }
    this.forward(options);
  }

  closeTop(options: CloseOptions): void {
    if (this.canClose()) {
      if (this.depth === 1) this.clearCache();
      this.stepBack(1);
    }
    this.forward(options);
  }

  closeTo(depth: number, options: CloseOptions): void {
    if (this.canClose()) {
      const auxDepth = this.depth;
      if (depth > 0 && auxDepth > depth) {
        if (depth === 1) this.clearAbove();
        this.stepBack(auxDepth - depth);
      } else {
        this.stepBack(1);
      }
    }
    this.forward(options);
  }

  stepBack(count: number): void {
    const auxDepth = this.depth;
    this.isStepping = true;
    this.stepping = new Promise<void>((resolve) => {
      const done = () => {
        clearTimeout(timer);
        arrival.unsubscribe();
        this.isStepping = false;
        // The router follows a step one task later, and would cancel a navigation that came before it.
        setTimeout(resolve);
      };
      const half = (count <= auxDepth ? LONGEST_MODAL_STEP : LONGEST_STEP) / 2;
      // In halves: when a phone wakes up, timers that ran out in its sleep come before the step that it slept over.
      let timer = setTimeout(() => (timer = setTimeout(done, half)), half);
      const arrival = this.location.subscribe(done);
    });
    this.location.historyGo(-count);
  }

  /** Runs the action after the delay, and not before the browser has gone back. */
  afterStep(delay: number, action: () => void): void {
    const stepped = this.stepping;
    setTimeout(() => void stepped.then(action), delay);
  }

  /** Opens another page after that. */
  leave(delay: number, action: () => void): void {
    this.isLeaving.set(true);
    this.afterStep(delay, () => {
      this.isLeaving.set(false);
      action();
    });
  }

  profile(): AuxProfile {
    return this.profileById(this.state().auxId);
  }

  profileById(id?: number): AuxProfile {
    return ModalStack.auxCache.get(id ?? -1) ?? {};
  }

  saveProfile(id: number, profile: AuxProfile): void {
    ModalStack.auxCache.set(id, profile);
  }

  clearCache(): void {
    ModalStack.auxCache.clear();
  }

  clearAbove(id = this.state().auxId ?? 0): void {
    for (const known of ModalStack.auxCache.keys()) if (known > id) ModalStack.auxCache.delete(known);
  }

  private isOpen(): boolean {
    return isAux(this.router.url);
  }

  /**
   * A modal stays in view until the browser has gone back and the router has followed. A second step in that time would leave the
   * page below it.
   */
  private canClose(): boolean {
    return this.isOpen() && !this.isStepping && isAux(this.location.path());
  }

  private state(): EntryState {
    return (this.location.getState() as EntryState | null) ?? {};
  }

  private forward({ forwardUrl, extras, actionAfterClosed }: CloseOptions): void {
    if (forwardUrl) this.leave(AFTER_CLOSING, () => this.routing.navigate(forwardUrl, extras ?? {}));
    if (actionAfterClosed) this.afterStep(AFTER_CLOSING, actionAfterClosed);
  }
}
