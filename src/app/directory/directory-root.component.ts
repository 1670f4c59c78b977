import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { MemberContextManager } from '../core/member/member-context-manager';

/** Holds the page of the directory that is open. Addresses need a session, so a guest gets one here. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  host: { class: 'block h-full' },
  template: '<router-outlet />',
})
export class DirectoryRootComponent {
  constructor() {
    inject(MemberContextManager).checkDeviceLogin();
  }
}
