import { Injectable } from '@angular/core';
import { NativeShareService } from './native/native-share.service';

export interface ShareOptions {
  title?: string;
  text?: string;
  url?: string;
  /** Heading of the phone's own sheet. */
  dialogTitle?: string;
}

/** Hands a text or link to another app of the guest's choice. */
@Injectable({ providedIn: 'root', useExisting: NativeShareService })
export abstract class ShareService {
  /** Done as well when the guest changes their mind. */
  abstract share(options: ShareOptions): Promise<void>;
}
