import { Injectable } from '@angular/core';

/** Asks a member to complete the profile. The member side of the app stands behind it. */
@Injectable({ providedIn: 'root' })
export class FillProfilePrompt {
  showFillProfileConfirm(_message?: string): void {}
}
