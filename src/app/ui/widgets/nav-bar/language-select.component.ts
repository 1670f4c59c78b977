import { CdkMenuItemRadio } from '@angular/cdk/menu';
import { Component, inject, OnDestroy, OnInit, output } from '@angular/core';
import { AppContext } from '../../../core/context/app-context';
import { SubscribeService } from '../../../core/events/subscribe.service';
import { LocalStorageHelper } from '../../../core/storage/local-storage-helper';
import { DropdownPanelDirective } from '../controls/dropdown-panel.directive';
import { screenParts } from '../screen-parts';

/** The globe of the navigation bar: lists the languages and switches the app to the chosen one. */
@Component({
  selector: 'app-language-select',
  imports: [CdkMenuItemRadio, DropdownPanelDirective, screenParts],
  templateUrl: './language-select.component.html',
  host: { class: 'relative block' },
})
export class LanguageSelectComponent implements OnInit, OnDestroy {
  readonly changed = output<string>();

  showDropdown = false;

  protected readonly context = inject(AppContext);
  private readonly subscribeService = inject(SubscribeService);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    if (!this.context.userLang && this.context.language) this.languageClicked(this.context.language);
  }

  protected get languages(): string[] {
    return (
      this.context.languages ??
      (this.context.store as { languages?: string[] } | null | undefined)?.languages ??
      []
    );
  }

  /** The stored choice may be written after the bar was drawn. */
  ngOnInit(): void {
    this.timer = setTimeout(() => {
      const stored = LocalStorageHelper.getLocal<string>('locale');
      if (stored) this.context.userLang = stored;
    }, 500);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  selectClicked(): void {
    this.showDropdown = !this.showDropdown;
  }

  dismissClicked(): void {
    this.showDropdown = false;
  }

  languageClicked(code: string): void {
    this.showDropdown = false;
    this.context.userLang = code;
    this.subscribeService.next('language', code);
    this.subscribeService.next('userLang', code);
    this.changed.emit(code);
  }
}
