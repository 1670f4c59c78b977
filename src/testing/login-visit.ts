/*
 * Prepares a visit in which a guest may log in: starts the core services with a context record,
 * sets the guest, gives the router empty pages and goes to "/menu" before it hands back its
 * helpers. A test acts, ends the waiting request with `answer` or `refuse`, and lets `arrival`
 * wait for the address that follows. The helpers share one HTTP controller, one router and one
 * list of alerts.
 */
import { TestBed } from '@angular/core/testing';
import { ROUTER_CONFIGURATION, Router } from '@angular/router';
import { AppContext } from '../app/core/context/app-context';
import { MemberContext } from '../app/core/context/member-context';
import { DialogService } from '../app/core/dialog/dialog.service';
import { RoutingService } from '../app/core/routing/routing.service';
import type { Member } from '../app/model/member/member';
import type { ContextRecord } from '../app/model/page-global';
import { startCore } from './core';

/** A guest with the session "guest" on "/menu". Every other address is an empty page; alerts are written down. */
export async function startLoginVisit(crm: object = {}, context: ContextRecord = {}) {
  // Later spreads win: fields in `crm` override the id and `recruitable`, while a `crm` inside
  // `context` replaces the merged object as a whole.
  const { http } = startCore(
    { groupId: 1, brandId: 10, brand: { id: 10 }, crm: { id: 4, recruitable: true, ...crm }, ...context },
    [{ provide: ROUTER_CONFIGURATION, useValue: { paramsInheritanceStrategy: 'always' } }],
  );
  TestBed.inject(AppContext);
  const members = TestBed.inject(MemberContext);
  members.setMember({ id: 1, guest: true, sessionId: 'guest' } as Member);
  const router = TestBed.inject(Router);
  const blank = { path: '**', children: [] };
  // The "**" child lets deeper addresses such as "/crm/a/b" match too. "crm" exists both as a main
  // page and in the modal outlet.
  router.resetConfig([
    ...['menu', 'home', 'app', 'crm'].map((path) => ({ path, children: [blank] })),
    ...['auth', 'crm', 'directory'].map((path) => ({ path, outlet: 'modal', children: [blank] })),
  ]);
  // `navigateByUrl` alone doesn't make the router listen to the browser's history, so steps back
  // would go unnoticed without this.
  router.setUpLocationChangeListener();
  await router.navigateByUrl('/menu');

  const alerts: string[] = [];
  const dialogs = TestBed.inject(DialogService);
  // An alert without a title is noted by its message.
  vi.spyOn(dialogs, 'showAlert').mockImplementation((title, message) => void alerts.push(title || message));
  vi.spyOn(console, 'error').mockReturnValue();
  const request = (path: string) => http.expectOne(({ url }) => url.includes(path));

  return {
    http,
    members,
    alerts,
    router,
    routing: TestBed.inject(RoutingService),
    make: <T>(make: () => T) => TestBed.runInInjectionContext(make),
    // Tries again until the expectation holds. A string must equal the whole address, a pattern
    // need only match.
    arrival: (url: string | RegExp, patience = 3000) =>
      vi.waitFor(
        () => (typeof url === 'string' ? expect(router.url).toBe(url) : expect(router.url).toMatch(url)),
        patience,
      ),
    /** Answers the waiting request; gives its fields and the session that it went with. */
    answer(path: string, envelope: object = { data: {} }) {
      const waiting = request(path);
      waiting.flush(envelope, { headers: { Date: new Date().toUTCString() } });
      const { body, headers } = waiting.request;
      // A request without a body gives just `sid`; a body field of that name would take its place.
      return { sid: headers.get('sid'), ...Object.fromEntries(new URLSearchParams(body ?? '')) };
    },
    /** Status 0 is a cut line. */
    refuse(path: string, status: number, body = 'No') {
      if (status) request(path).flush(body, { status, statusText: 'Refused' });
      else request(path).error(new ProgressEvent('error'));
    },
  };
}
