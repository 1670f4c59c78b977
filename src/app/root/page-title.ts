import { Injectable, inject } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { type RouterStateSnapshot, TitleStrategy } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { modalRoute } from './modal-frame';
import { pageGlobal } from '../model/page-global';
import { isoLangCode } from '../ui/formatters/iso-lang-code';
import { localText } from '../ui/formatters/locale-string.pipe';

const APP_TITLE = 'Forkly App';

/** Names the page in view, or the modal above it, in the guest's language. Routes give a text key as their `title`. */
@Injectable({ providedIn: 'root' })
export class PageTitle extends TitleStrategy {
  /** Text of the modal in view, for screen readers. */
  modalTitle?: string;

  private readonly title = inject(Title);
  private readonly translate = inject(TranslateService);
  private state?: RouterStateSnapshot;

  constructor() {
    super();
    this.translate.onLangChange.subscribe(({ lang }) => {
      document.documentElement.lang = isoLangCode(lang);
      this.show();
    });
  }

  override updateTitle(state: RouterStateSnapshot): void {
    this.state = state;
    this.show();
  }

  private show(): void {
    const { brand, userLang } = pageGlobal().context ?? {};
    const modal = this.state && modalRoute(this.state.root);
    this.modalTitle = modal && this.text(modal.title);
    const page = this.modalTitle ?? (this.state && this.text(this.buildTitle(this.state)));
    const name = localText(brand ?? {}, userLang);
    this.title.setTitle([page, name].filter(Boolean).join(' · ') || APP_TITLE);
  }

  private text(key?: string): string | undefined {
    return key && (this.translate.instant(key) as string);
  }
}
