import { inject, Injectable } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { isPlainId } from '../../core/platform/outside-links';
import { LocalStorageHelper } from '../../core/storage/local-storage-helper';
import { asSeenMap } from './seen-map';

export type MessageType = 'notice' | 'message';

/** A link whose address needs no escaping in a handler. */
const PLAIN_LINK = /(^|[^\w-])href="([\w:/.]+)"/g;

/** Remembers which notices and messages the member has opened, and prepares their texts. */
@Injectable({ providedIn: 'root' })
export class InboxService {
  /** The tab that the inbox opens on. */
  selectedTab: MessageType = 'notice';

  private readonly memberContext = inject(MemberContext);
  private readonly seenByKey = new Map<string, Record<string, boolean>>();

  seenMessage(id: number | string, type: MessageType): void {
    const seen = this.seenMessages();
    seen[`${id}.${type}`] = true;
    LocalStorageHelper.setLocal(this.storageKey(), seen);
  }

  isMessageSeen(id: number | string, type: MessageType): boolean {
    return this.seenMessages()[`${id}.${type}`] === true;
  }

  /** The body as markup, with links that open outside the app where the host offers that. */
  genNewBody(body: string | null | undefined): string {
    const markup = this.addLine(body);
    return 'openLink' in window ? this.replaceHref(markup) : markup;
  }

  addLine(text: string | null | undefined): string {
    return (text ?? '').replace(/\r\n|\r|\n/g, '<br/>');
  }

  /** The handler never runs as it stands: the cleaning of the markup knows it and puts its own listener there. */
  replaceHref(markup: string | null | undefined): string {
    return (markup ?? '').replace(PLAIN_LINK, `$1href="#" onclick="openLink('$2'); return false;"`);
  }

  getMessageDetailURL(type: string, id: number | string): string | undefined {
    const isKnown = (type === 'notice' || type === 'message') && isPlainId(id);
    return isKnown ? `/api/v1/crm/${type}/${id}.json` : undefined;
  }

  /** Each brand has its own marks, read when they are first needed. */
  private seenMessages(): Record<string, boolean> {
    const key = this.storageKey();
    const seen = this.seenByKey.get(key) ?? asSeenMap(LocalStorageHelper.getLocal(key));
    this.seenByKey.set(key, seen);
    return seen;
  }

  private storageKey(): string {
    return `message.${this.memberContext.brandId}`;
  }
}
