import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, OnInit } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { PlatformService } from '../../../core/platform/platform.service';
import { addLaterMenus } from '../../../core/routing/later-menus';
import { MenuItem } from '../../../core/routing/menu-item';
import { NavigationMenuService } from '../../../core/routing/navigation-menu.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { AgreementRecord, AgreementService } from '../../services/agreement.service';
import { FooterEntry, isAgreementEntry, withAgreements } from './footer-entries';
import { screenParts } from '../screen-parts';

interface SocialAccount {
  name: string;
  url: string;
}

addLaterMenus();

/** The footer of the home and ordering pages: the brand's menu, its social media and its agreements. */
@Component({
  selector: 'app-footer-directory',
  imports: [NgTemplateOutlet, screenParts],
  templateUrl: './footer-directory.component.html',
  host: { class: 'block' },
})
export class FooterDirectoryComponent implements OnInit {
  footerDirectoryMenuItems: MenuItem[];
  passiveAgreement: AgreementRecord[];
  mobilePassiveAgreement: AgreementRecord[];
  mobileFooterNavigationOnLeft: FooterEntry[] = [];
  mobileFooterNavigationOnRight: FooterEntry[] = [];
  desktopFooterNavigation: MenuItem[] = [];
  socialMedia: SocialAccount[] = [];

  /** Shown in the narrow arrangement of a menu that knows no positions. */
  protected readonly allEntries: FooterEntry[];
  protected readonly context = inject(AppContext);
  protected readonly isAgreementEntry = isAgreementEntry;
  private readonly agreementService = inject(AgreementService);
  private readonly platformService = inject(PlatformService);
  private readonly routingService = inject(RoutingService);

  constructor() {
    const items = inject(NavigationMenuService).getFooterDirectoryMenuItems(
      this.platformService.getChannel(),
    );
    this.footerDirectoryMenuItems = items;
    this.passiveAgreement = this.agreementService.agreementSorting('home', 'passive').reverse();
    this.mobilePassiveAgreement = structuredClone(this.passiveAgreement);
    this.allEntries = withAgreements(items, this.mobilePassiveAgreement);
    const at = (position: string) =>
      withAgreements(
        items.filter((item) => item.position === position),
        this.mobilePassiveAgreement,
      );
    this.mobileFooterNavigationOnLeft = at('left');
    this.mobileFooterNavigationOnRight = at('right');
    this.desktopFooterNavigation = items.filter(({ position, type }) => position && type !== 'agreement');
  }

  ngOnInit(): void {
    const accounts = this.context.config?.data?.['socialMedia'] as Partial<SocialAccount>[] | undefined;
    this.socialMedia = (accounts ?? []).filter((account): account is SocialAccount => !!account.name);
  }

  footerMenuClicked(item: MenuItem): void {
    if (item.route === '#home' && this.platformService.isSDK()) {
      void this.routingService.finish();
    }
    const target = item.route || item.link;
    if (!target) return;
    this.routingService.navigateByUrl(target, this.routingService.getCurrentRoute(), {}, true);
  }

  agreementClicked(list: AgreementRecord[]): void {
    this.agreementService.showAgreement(list, 'home', true);
  }

  socialAccountClicked(name: string): void {
    const account = this.socialMedia.find((entry) => entry.name.toLowerCase() === name.toLowerCase());
    if (account?.url) this.platformService.openExternalLink(account.url);
  }

  protected entryClicked(entry: FooterEntry): void {
    if (isAgreementEntry(entry)) this.agreementClicked([entry]);
    else this.footerMenuClicked(entry);
  }
}
