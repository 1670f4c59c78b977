import { Injectable, inject } from '@angular/core';
import type { Member } from '../../../model/member/member';
import { BridgeService, type MiniCallback } from './bridge.service';

/** What the app asks of the mini-program around it. */
@Injectable({ providedIn: 'root' })
export class MiniAppService {
  private readonly bridgeService = inject(BridgeService);

  saveMemberToMiniapp(member: Member, callback?: MiniCallback): void {
    if (!this.bridgeService.isAvailable()) return callback?.();
    this.bridgeService.invokeMethod('saveMember', [member], (answer) => answer && callback?.(answer));
  }
}
