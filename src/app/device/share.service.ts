import { Injectable, inject } from '@angular/core';
import { NativeShareService } from './native/native-share.service';
import type { ShareOptions } from './share-options';

/** Hands a text or link to another app of the guest's choice. */
@Injectable({ providedIn: 'root', useFactory: (): ShareService => inject(NativeShareService) })
export abstract class ShareService {
  /** Done as well when the guest changes their mind. */
  abstract share(options: ShareOptions): Promise<void>;
}
