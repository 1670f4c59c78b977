import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ConfigService } from '../../core/config/config.service';
import { MemberContext } from '../../core/context/member-context';
import { NotificationService } from '../../device/native/notification.service';
import { pageGlobal } from '../../model/page-global';

/** Changes the language of texts, requests and push messages in place. The document's own language follows the texts. */
@Injectable({ providedIn: 'root' })
export class CrmLanguage {
  private readonly context = inject(MemberContext);
  private readonly translate = inject(TranslateService);
  private readonly configService = inject(ConfigService);
  private readonly notificationService = inject(NotificationService);

  use(code: string): void {
    const { context } = this;
    const page = pageGlobal().context;
    if (page?.userLang) page.userLang = code;
    if (context.userLang === code) return;
    context.userLang = code;
    context.save();
    this.translate.use(code);
    this.configService.setLocale(code);
    const languages = (context.brand?.languages ?? context.court?.['languages']) as string[] | undefined;
    void this.notificationService.subscribeGlobalTopic(context.brandId, code, languages);
  }
}
