import { inject, Injectable } from '@angular/core';
import { MemberContext } from '../../../core/context/member-context';
import { CrmRoutingService } from '../../../core/member/crm-routing.service';

/** What a phone shell of the membership pages may offer; the context carries it as `app`. */
interface ShellRecord {
  externalService?: { isNative?(): boolean };
  forklyService?: {
    openUrl(url: string, options: unknown, callback: (answer?: { toAppHistoryPage?: boolean }) => void): void;
  };
}

/** Opens ordering in the phone shell, or in the browser where there is none. */
@Injectable({ providedIn: 'root' })
export class NativeHandleService {
  private readonly context = inject(MemberContext);
  private readonly routingService = inject(CrmRoutingService);

  isNative(): boolean {
    return this.shell?.externalService?.isNative?.() === true;
  }

  /** A shell without one would show the address, and so the session, in a browser. */
  hasOrderingView(): boolean {
    return this.isNative() && !!this.shell?.forklyService;
  }

  openByod(url: string, options: unknown): void {
    console.log('opening byod');
    if (!this.isNative()) {
      location.href = url;
      return;
    }
    try {
      this.shell!.forklyService!.openUrl(url, options, (answer) => {
        if (answer?.toAppHistoryPage) this.routingService.goByodHistoryPage();
      });
    } catch {
      window.open(url);
    }
  }

  private get shell(): ShellRecord | undefined {
    return (this.context as { app?: ShellRecord }).app;
  }
}
