import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { MemberContext } from '../../../core/context/member-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { MemberContextManager } from '../../../core/member/member-context-manager';
import type { Member } from '../../../model/member/member';
import { AfterLogin } from '../after-login';
import { BlockingRequest } from './blocking-request';
import { ModalVisit } from './modal-visit';

/** Sends a login page's request, and signs the member in or says why not. */
export class LoginAttempt {
  private readonly memberContext = inject(MemberContext);
  private readonly memberContextManager = inject(MemberContextManager);
  private readonly dialogService = inject(DialogService);
  private readonly afterLogin = inject(AfterLogin);
  readonly request = new BlockingRequest();
  private readonly visit = new ModalVisit();
  /** The login of an earlier page doesn't count: answered late, it leaves this one open. */
  private isDone = false;

  /** `signedIn` hears whether the guest has gone elsewhere while the answer was on its way, and is to stay there. */
  send(login: Observable<Member | null>, signedIn: (hasLeft: boolean) => void): void {
    if (this.request.isBusy || (this.isDone && this.memberContext.isMember())) return;
    this.memberContext.returnUrl = this.afterLogin.pageBelow;
    this.signIn(login, (_, hasLeft) => {
      this.isDone = true;
      this.memberContext.setCheckFillProfilOnHomeAgain(true);
      signedIn(hasLeft());
    });
  }

  /** For a page that has more to ask before the login is done. */
  signIn(login: Observable<Member | null>, signedIn: (member: Member, hasLeft: () => boolean) => void): void {
    const hasLeft = this.visit.watch();
    this.request.send(
      this.memberContextManager.signInBy(login),
      (member) => {
        if (member) signedIn(member, hasLeft);
        else if (!hasLeft()) this.afterLogin.showLoginFailed();
      },
      (error) => {
        if (hasLeft()) return;
        if ((error as { status?: number }).status === 401) this.afterLogin.showLoginFailed();
        else this.dialogService.showError(error, false);
      },
    );
  }
}
