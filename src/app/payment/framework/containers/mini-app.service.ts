import { Injectable, inject } from '@angular/core';
import type { Member } from '../../../model/member/member';
import { BridgeService, type MiniCallback } from './bridge.service';

/** What the app asks of the mini-program around it. */
@Injectable({ providedIn: 'root' })
export class MiniAppService {
  private readonly bridgeService = inject(BridgeService);

  static myMiniLoading(show: boolean, options?: object): void {
    try {
      BridgeService.getMy()?.[show ? 'showLoading' : 'hideLoading']?.(options);
    } catch (error) {
      console.warn('The container has no loading sign', error);
    }
  }

  shareMiniMessage(message: { title: string; desc: string }, callback?: MiniCallback): void {
    this.bridgeService.invokeMethod('share', [message], callback);
  }

  saveMemberToMiniapp(member: Member, callback?: MiniCallback): void {
    if (!this.bridgeService.isAvailable()) return callback?.();
    this.bridgeService.invokeMethod('saveMember', [member], (answer) => answer && callback?.(answer));
  }
}
