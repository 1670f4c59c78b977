import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import dayjs from 'dayjs';
import { DeepLinkService } from '../../../core/platform/deep-link.service';
import { queuePromotedItem } from '../../../core/platform/promoted-item';
import { SafeHtmlPipe } from '../../../ui/formatters/safe-html.pipe';
import type { AdRecord } from '../../../ui/services/ad-rules';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { BaseCrmPage } from '../../shell/base-crm-page';
import { hostService } from './host-service';

export type NewsItem = Partial<AdRecord> & {
  /** A picture whose tap opens its link. */
  isPopupType?: boolean;
  /** Such a picture has its texts too. */
  showContent?: boolean;
  desc?: string;
  type?: string;
};

const PLAIN_LINK = /^[\w:/.]+$/;

/** One piece of news or one promotion, in full. */
@Component({
  selector: 'app-news-content',
  imports: [SafeHtmlPipe, screenParts],
  host: {
    class: 'relative flex max-h-[85dvh] w-120 max-w-full flex-col',
    '(click)': 'handLinkToHost($event)',
  },
  template: `
    <button
      appIconButton="close"
      class="absolute top-2 right-2 z-1 bg-surface shadow-card"
      label="buttons.close"
      (click)="closeDialog()"
    ></button>
    @let title = item | i18n: context.userLang;
    <div class="min-h-15 overflow-y-auto">
      @if (imageUrl) {
        <button
          type="button"
          class="block w-full"
          [disabled]="!isPopupType"
          [attr.aria-label]="title || ('crm.news.ad-detail-page.open-link' | translate)"
          (click)="clickedImage()"
        >
          <app-img background="var(--sunken)" [src]="imageUrl" [ratio]="16 / 9" [pw]="1000" />
        </button>
      }
      @if (!isPopupType || showContent) {
        <article class="flex flex-col gap-1 p-4">
          <h2 class="pr-10 text-xl font-semibold empty:hidden">{{ title }}</h2>
          <p class="text-ink-soft">{{ item | i18n: context.userLang : 'subtitle' }}</p>
          <p class="text-xs text-ink-soft">{{ date }}</p>
          <hr class="my-2 border-line" />
          <div class="prose" [innerHTML]="body | safeHtml"></div>
          @if (item.type === 'promotion') {
            <button type="button" class="ui-btn ui-btn-primary mt-3 w-full" (click)="promoClicked()">
              {{ 'crm.news.news-content.buy-now' | translate }}
            </button>
          }
        </article>
      }
    </div>
  `,
})
export class NewsContentComponent extends BaseCrmPage {
  protected readonly item = inject<NewsItem | null>(MAT_DIALOG_DATA) ?? {};
  protected readonly isPopupType = !!this.item.isPopupType;
  protected readonly showContent = !!this.item.showContent;
  protected readonly imageUrl = this.item.images?.['default']?.url || this.item.images?.['thumbnail']?.url;
  protected readonly date = this.item.start ? dayjs(this.item.start).format('YYYY/MM/DD') : '';
  protected readonly body = this.item.desc?.replace(/\r?\n/g, '<br>') ?? '';

  private readonly dialog = inject(MatDialogRef);
  private readonly deepLinkService = inject(DeepLinkService);
  /** The hosting page may open links in its own way. */
  private readonly openLink = (window as { openLink?: (url: string) => void }).openLink;
  private isClosed = false;

  closeDialog(): void {
    this.isClosed = true;
    this.dialog.close();
  }

  clickedImage(): void {
    if (!this.isPopupType || this.isClosed) return;
    this.closeDialog();
    const url = this.item.links?.['default']?.url ?? '';
    if (url.startsWith('https')) this.coreRoutingService.openExternalUrl(url);
  }

  promoClicked(): void {
    const { promotionId, promotionType } = this.item;
    if (!promotionId || !promotionType || this.isClosed) return;
    hostService(this.context).triggerLightHaptics?.();
    if (promotionType === 'Item') queuePromotedItem(this.deepLinkService, promotionId, true);
    else if (promotionType === 'Category') this.deepLinkService.addPendingEnterCategory(promotionId);
    this.routingService.goDirectory();
    this.closeDialog();
  }

  protected handLinkToHost(event: Event): void {
    const { openLink } = this;
    const target = (event.target as Element).closest('a')?.getAttribute('href') ?? '';
    if (typeof openLink !== 'function' || !PLAIN_LINK.test(target)) return;
    event.preventDefault();
    this.closeDialog();
    openLink(target);
  }
}
