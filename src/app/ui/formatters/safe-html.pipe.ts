import { ChangeDetectorRef, Pipe, PipeTransform, inject } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import { LateCode } from '../../core/platform/late-code';
import { cleanMarkup } from '../services/clean-markup';

/**
 * Markup from the backend, cleaned of everything that could run, for `[innerHTML]`. Its element has the class `prose` or
 * `contain-content`, so that nothing in the text can cover the page. Impure: the first text has to wait for the cleaner to load.
 */
@Pipe({ name: 'safeHtml', pure: false })
export class SafeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly lateCode = inject(LateCode);
  private markup?: string | null;
  private clean: SafeHtml = '';

  transform(markup: string | null | undefined): SafeHtml {
    if (markup === this.markup) return this.clean;
    this.markup = markup;
    this.clean = '';
    const clean = cleanMarkup(markup);
    if (typeof clean === 'string') this.clean = this.sanitizer.bypassSecurityTrustHtml(clean);
    else void this.showLater(markup, clean);
    return this.clean;
  }

  private async showLater(markup: string | null | undefined, clean: Promise<string>): Promise<void> {
    try {
      // Terms to agree to must not stay blank when the line was down.
      const text = await clean.catch(() => this.lateCode.keepTrying(async () => cleanMarkup(markup)));
      if (markup !== this.markup) return;
      this.clean = this.sanitizer.bypassSecurityTrustHtml(text);
      this.changes.markForCheck();
    } catch (error) {
      console.error(error);
    }
  }
}
