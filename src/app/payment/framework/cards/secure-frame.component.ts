import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  inject,
  input,
  output,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { gateways } from '../../../core/config/gateways';
import { isWebLink } from '../../../core/platform/outside-links';

/** Shows a bank's page where its scripts can't reach the app's session, and passes on what that page posts. The host gives the size. */
@Component({
  selector: 'app-secure-frame',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block', '(window:message)': 'hear($event)' },
  template: '',
})
export class SecureFrameComponent implements OnInit {
  /** The page as HTML; it goes before `url`. Both are read once. */
  readonly body = input<string | null>();
  readonly url = input<string | null>();
  /** The data of a message from the frame, or from a frame inside it. */
  readonly posted = output<unknown>();
  /** `url` is no web address; the frame stays empty. */
  readonly refused = output();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  // Angular binds no `sandbox`.
  private readonly frame = Object.assign(document.createElement('iframe'), {
    className: 'block size-full border-0 bg-white',
    title: inject(TranslateService).instant('pay.components.secure-frame') as string,
  });

  ngOnInit(): void {
    const [body, url] = [this.body(), this.url()];
    if (body) this.write(body);
    else if (url) this.visit(url);
  }

  protected hear({ source, data }: MessageEvent): void {
    const own = this.frame.contentWindow;
    // The origin tells nothing: that of a sandboxed page is "null".
    for (let at = source as Window | null; at && own; at = at.parent === at ? null : at.parent)
      if (at === own) return this.posted.emit(data);
  }

  /** A blank frame would inherit the app's content policy, which blocks the bank's inline scripts. */
  private write(html: string): void {
    const page = new URL(gateways.secureFrame, location.href);
    const receiver = page.origin === location.origin ? '*' : page.origin;
    const handOver = () => this.frame.contentWindow?.postMessage({ html }, receiver);
    this.frame.addEventListener('load', handOver, { once: true });
    this.open(page);
  }

  private visit(url: string): void {
    if (isWebLink(url) && URL.canParse?.(url) !== false) this.open(new URL(url));
    else this.refused.emit();
  }

  /** A page of another host keeps its origin, since some banks need their cookies. */
  private open({ origin, href }: URL): void {
    const keepsOrigin = origin === location.origin ? '' : ' allow-same-origin';
    this.frame.setAttribute('sandbox', `allow-scripts allow-forms${keepsOrigin}`);
    this.frame.src = href;
    this.host.append(this.frame);
  }
}
