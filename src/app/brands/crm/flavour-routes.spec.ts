import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ROUTER_CONFIGURATION, Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { AppContext } from '../../core/context/app-context';
import { MemberContext } from '../../core/context/member-context';
import { RouteGuardService } from '../../core/routing/route-guard.service';
import { CrmHomePageComponent } from '../../crm/home/member/crm-home-page.component';
import { CrmRootComponent } from '../../crm/shell/crm-root.component';
import { FeskoCrmModule } from '../fesko/fesko-crm.module';
import { FeskoHomePageComponent } from '../fesko/fesko-home-page.component';
import { KesmirelCrmModule } from '../kesmirel/kesmirel-crm.module';
import PellquistHomePageComponent from '../pellquist/pellquist-home-page.component';
import { PellquistModule } from '../pellquist/pellquist.module';
import { TembalSgCrmModule } from '../tembalsg/tembal-sg-crm.module';

it.each<[string, string, Type<unknown>, Type<unknown>]>([
  ['pellquist', 'brand/10', PellquistModule, PellquistHomePageComponent],
  ['pellquist', 'group/1/home', PellquistModule, CrmHomePageComponent],
  ['fesko', 'brand/10', FeskoCrmModule, FeskoHomePageComponent],
  ['tembalsg', 'brand/10', TembalSgCrmModule, CrmRootComponent],
  ['tembalsg', 'brand/10/home', TembalSgCrmModule, CrmHomePageComponent],
  ['kesmirel', 'brand/10', KesmirelCrmModule, CrmHomePageComponent],
])('%s opens its page for %s', async (_, path, module, page) => {
  startCore({ groupId: 1, brandId: 10, crm: { id: 4 } }, [
    { provide: ROUTER_CONFIGURATION, useValue: { paramsInheritanceStrategy: 'always' } },
  ]);
  TestBed.inject(AppContext);
  TestBed.inject(MemberContext);
  TestBed.inject(RouteGuardService).firstEntry = false;
  const router = TestBed.inject(Router);
  router.resetConfig([{ path: 'crm', outlet: 'modal', loadChildren: () => module }]);

  await router.navigateByUrl(`/(modal:crm/${path})`);

  let route = router.routerState.snapshot.root;
  while (route.firstChild) route = route.firstChild;
  expect(route.component).toBe(page);
});
