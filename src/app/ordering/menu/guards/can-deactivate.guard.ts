import { Injectable } from '@angular/core';
import type { CanDeactivate, GuardResult, MaybeAsync } from '@angular/router';
import { of } from 'rxjs';

interface LeavablePage {
  canDeactivate?(): MaybeAsync<GuardResult>;
}

/** Asks the page whether it may be left. */
@Injectable({ providedIn: 'root' })
export class CanDeactivateGuard implements CanDeactivate<LeavablePage | null> {
  canDeactivate(page: LeavablePage | null): MaybeAsync<GuardResult> {
    return page?.canDeactivate?.() ?? of(true);
  }
}
