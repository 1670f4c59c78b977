import { Injectable, inject } from '@angular/core';
import { MemberContext } from '../../../core/context/member-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { GuardDetour } from '../../shell/guard-detour';

/** Members need no invitation: they get their home. */
@Injectable({ providedIn: 'root' })
export class WelcomeGuardService {
  private readonly memberContext = inject(MemberContext);
  private readonly routingService = inject(RoutingService);
  private readonly detour = inject(GuardDetour);

  canActivate(): boolean {
    if (!this.memberContext.isMember()) return true;
    this.detour.open(this.routingService.getCrmHome().slice(1), {}, {});
    return false;
  }
}
