import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { MemberContext } from '../../core/context/member-context';
import type { ContextRecord } from '../../model/page-global';
import { ClassicDataService } from '../../ui/services/classic/classic-data.service';

/** The keys of a brand's `links`. */
export const brandLinks = {
  termsOfUse: 'byodTc',
  regTermsOfUse: 'regTc',
  privacyPolicy: 'privacyPolicy',
  aboutUs: 'aboutUs',
  memberPrivileges: 'memberPrivilege',
  surveyApp: 'surveyApp',
} as const;

const copied = ['brand', 'country', 'currency', 'crm', 'form', 'config', 'payments', 'agreements'];

/** What the member pages know of the brand, and how they learn more. */
@Injectable({ providedIn: 'root' })
export class BrandData {
  private readonly context = inject(MemberContext);
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(ClassicDataService);

  link(key: string): string | undefined {
    const links = this.context.brand?.links;
    return links?.[key]?.url;
  }

  /** Asks for the brand with its stores and takes it over. */
  load(): Observable<ContextRecord> {
    const v = this.configService.isPrd() ? null : 5;
    const params = { brandId: this.context.brandId, channel: 'app', fields: 'stores', v };
    return this.dataService.get<ContextRecord>('/api/v1/store/directory.json', params).pipe(
      map((directory) => {
        this.take(directory);
        wearTheme(directory.brand?.['handle']);
        return directory;
      }),
    );
  }

  /** What the directory leaves out stays: without its programme, nobody could sign in any more. */
  take(directory: ContextRecord): void {
    const { context } = this;
    for (const field of copied) if (directory[field]) context.setData(field, directory[field]);
    context.languages = directory.languages ?? ['en'];
    context.language = directory.language ?? 'en';
    context.directoryData = directory['directoryData'] ?? directory;
    context.save();
  }
}

function wearTheme(handle: unknown): void {
  const { classList } = document.body;
  classList.remove(...Array.from(classList).filter((name) => name.endsWith('-theme')));
  if (handle) classList.add(`${handle}-theme`);
}
