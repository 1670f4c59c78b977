import { Pipe, PipeTransform, inject } from '@angular/core';
import { DomSanitizer, SafeResourceUrl } from '@angular/platform-browser';

/** An address for a frame or an embedded document. One that could run script in this page gives an empty frame. */
@Pipe({ name: 'sanitize' })
export class SanitizePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string | null | undefined): SafeResourceUrl {
    return this.sanitizer.bypassSecurityTrustResourceUrl(
      address && isPage(address) ? address : 'about:blank',
    );
  }
}

function isPage(address: string): boolean {
  try {
    const { protocol } = new URL(address, document.baseURI);
    return ['http:', 'https:', 'blob:', location.protocol].includes(protocol);
  } catch {
    return false;
  }
}
