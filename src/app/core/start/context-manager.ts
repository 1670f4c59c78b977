import { Injectable, inject } from '@angular/core';
import { ContextRecord, PageGlobal, pageGlobal } from '../../model/page-global';
import { ConfigService } from '../config/config.service';
import { SettingManager } from '../config/setting-manager';
import { AppContext } from '../context/app-context';
import { copyFields } from '../events/copy-fields';
import { SubscribeService } from '../events/subscribe.service';
import { DataService } from '../http/data.service';
import type { RequestParams } from '../http/request-builder';
import { StorageService } from '../storage/storage.service';
import { ContextTheme } from './context-theme';
import { cacheKey } from './init-url';

/** Why there is no context document: the server was not reached, it gave none, or the app can't start with what it gave. */
export type StartFailure = 'unreachable' | 'refused' | 'incomplete';

/** Gets the context document, or nothing and the reason. */
export type DocumentCallback = (document?: PageGlobal, failure?: StartFailure) => void;

/** Loads the context document: the stored copy answers at once, the fresh one takes its place quietly. */
@Injectable({ providedIn: 'root' })
export class ContextManager {
  private readonly appContext = inject(AppContext);
  private readonly configs = inject(ConfigService);
  private readonly contextTheme = inject(ContextTheme);
  private readonly dataService = inject(DataService);
  private readonly settingManager = inject(SettingManager);
  private readonly storageService = inject(StorageService);
  private readonly subscribeService = inject(SubscribeService);
  /** The serving page's, else the edition's: it serves where a document brings none. */
  private readonly ownProfile = pageGlobal().profile;

  /** Calls back once: with the stored copy, else with the fresh document or nothing. */
  loadEmbeddedContext(url: string, useCache: boolean, callback: DocumentCallback): void {
    void this.readUrlCache(url).then((stored) => {
      const isServed = !!stored && this.tryDocument(url, stored);
      const fail = (failure: StartFailure) => {
        if (isServed) console.warn('The context could not be refreshed');
        else callback(undefined, failure);
      };
      if (isServed) callback(stored);
      this.dataService.get<PageGlobal | null>(url, {}, useCache).subscribe({
        next: (answer) => {
          if (!answer) {
            console.error('No start document: the answer has no "data"');
            return fail('refused');
          }
          // The request layer adds the session; it belongs neither on the page nor into the store.
          const { sessionId: _, ...document } = answer;
          document.profile ??= this.ownProfile;
          const missing = missingParts(document);
          if (missing.length) console.error('The start document lacks', missing.join(', '));
          if (missing.length || !this.tryDocument(url, document)) return fail('incomplete');
          void this.saveUrlCache(url, document);
          if (!isServed) callback(document);
        },
        // Neither a cut line nor a time-out has a status.
        error: ({ status, message }: { status?: number; message?: string }) => {
          if (status) console.error('No start document:', message);
          fail(status ? 'refused' : 'unreachable');
        },
      });
    });
  }

  setContextAndCallback(_url: string, document: PageGlobal, callback?: DocumentCallback): void {
    Object.assign(pageGlobal(), document);
    this.subscribeService.update();
    this.configs.initFromContext();
    this.appContext.initFromContext();
    this.takeContext(document.context);
    callback?.(document);
  }

  async saveUrlCache(url: string, document: PageGlobal): Promise<void> {
    await this.storageService.setStorage(cacheKey(url), document);
  }

  /** A copy that the app could not start from counts as none. */
  async readUrlCache(url: string): Promise<PageGlobal | undefined> {
    const stored = await this.storageService.getStorage<PageGlobal>(cacheKey(url)).catch(() => null);
    return stored && canServe(stored) ? stored : undefined;
  }

  /** Loads the context again when it is another brand's or lacks some of the fields. */
  autoContext(fields: string[], params: RequestParams, callback: (context?: AppContext) => void): void {
    if (
      String(this.appContext.brandId) === String(params['brandId']) &&
      this.haveAllFields(fields, this.appContext.fields)
    )
      callback(this.appContext);
    else this.loadContext(fields, params, false, callback);
  }

  haveAllFields(fields: string[], have: string[] | null | undefined): boolean {
    return !!have && fields.every((field) => have.includes(field));
  }

  loadContext(
    fields: string[] | null,
    params: RequestParams,
    _flag: boolean,
    callback: (context?: AppContext) => void,
  ): void {
    const query = { ...params, ...(fields && { fields: fields.join(',') }), locale: 'multi' };
    this.dataService.get<ContextRecord>('/api/v1/asset/context.json', query).subscribe({
      next: (context) => {
        copyFields(this.subscribeService, context ?? {});
        this.takeContext(context);
        callback(this.appContext);
      },
      error: () => callback(),
    });
  }

  /** A document that throws while it is applied leaves nothing behind: the next one only replaces the fields that it has. */
  private tryDocument(url: string, document: PageGlobal): boolean {
    const undo = [pageGlobal(), this.subscribeService, this.appContext].map(rememberFields);
    try {
      this.setContextAndCallback(url, document);
      return true;
    } catch (error) {
      console.warn('The context cannot be used', error);
      for (const putBack of undo) putBack();
      this.configs.initFromContext();
      return false;
    }
  }

  private takeContext(context: ContextRecord | undefined): void {
    this.appContext.setContextData(context);
    this.settingManager.contextChanged();
    this.contextTheme.setThemeByContext();
  }
}

/** What the app can't start without. An API without a name is the page's own host. */
function missingParts({ app, profile, context }: PageGlobal): string[] {
  const parts = {
    app,
    'profile.api': profile?.api ?? undefined,
    context,
    ...(context && { 'context.brandId': context.brandId, 'context.groupId': context.groupId }),
  };
  return Object.entries(parts).flatMap(([name, value]) => (value || value === '' ? [] : [name]));
}

function canServe(document: PageGlobal): boolean {
  const { app, context } = document;
  return !missingParts(document).length && !!app?.webUrl && Array.isArray(context?.languages ?? []);
}

/** Gives the function that puts the holder's fields back as they are now. */
function rememberFields(holder: object): () => void {
  const fields = { ...holder };
  return () => {
    for (const name of Object.keys(holder)) if (!(name in fields)) Reflect.deleteProperty(holder, name);
    Object.assign(holder, fields);
  };
}
