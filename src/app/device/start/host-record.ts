import { Injectable, inject } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { PlatformService } from '../../core/platform/platform.service';
import { RoutingService } from '../../core/routing/routing.service';
import { LocationService } from '../location.service';
import { NativeAppListenerService } from '../native/native-app-listener.service';
import { shellWallets } from '../native/shell-wallets';

const SCANNER = 'directory/qr-code-scanner';

/** A member page that wants to hear of the links that open the app. */
interface LinkPage {
  onAppLinkChanged?(link: string): void;
}

/** Gives the member pages what they expect of a phone shell. Without this record they do without it. */
@Injectable({ providedIn: 'root' })
export class HostRecord {
  private readonly members = inject(MemberContext);
  private readonly dialogs = inject(DialogService);
  private readonly platform = inject(PlatformService);
  private readonly routing = inject(RoutingService);
  private readonly location = inject(LocationService);
  private readonly hub = inject(NativeAppListenerService);

  offer(): void {
    if (!this.platform.isNative()) return;
    const shell = this.platform.getNativePlatform();
    const { dialogs } = this;
    this.members.app = {
      externalService: {
        isAndroid: shell === 'android',
        isiOS: shell === 'ios',
        isNative: () => true,
        // The camera shows behind the app: only the scanner's own page lets it through, and can be closed.
        scanQR: (callback: (result?: { data?: string }) => void) =>
          dialogs.openAux(SCANNER, { answersRefusal: true }, {}, ({ result }: { result?: string }) =>
            callback(result ? { data: result } : undefined),
          ),
        openExternalBrowser: (url: string) => this.routing.openExternalUrl(url),
        ...shellWallets,
        getGps: this.location.getGps.bind(this.location),
      },
      openSettingsService: { open: () => this.platform.openSettingsPage() },
      openDrawer: () => this.routing.navigateSideMenu(),
      appListenerService: {
        setAppLinkListener: (page: LinkPage) =>
          this.hub.setAppLinkListener({ onAppUrlOpen: (url) => page.onAppLinkChanged?.(url) }),
        unsubscribe: (id?: number) => this.hub.unsubscribe(id),
      },
      loading: dialogs.loading.bind(dialogs),
      superloading: dialogs.superloading.bind(dialogs),
      showAlert: dialogs.showAlert.bind(dialogs),
      showError: dialogs.showError.bind(dialogs),
      showToast: dialogs.showToast.bind(dialogs),
      showSnack: dialogs.showSnack.bind(dialogs),
      setBusy: dialogs.setBusy.bind(dialogs),
    };
  }
}
