import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { RoutingService } from '../../core/routing/routing.service';

/** Sends a member who is signed in already home instead of to the login. */
@Injectable({ providedIn: 'root' })
export class LoginGuardService {
  private readonly memberContext = inject(MemberContext);
  private readonly routingService = inject(RoutingService);
  private readonly location = inject(Location);

  canActivate(): boolean {
    if (!this.memberContext.isMember()) return true;
    this.routingService.goHome(this.location.path());
    return false;
  }
}
