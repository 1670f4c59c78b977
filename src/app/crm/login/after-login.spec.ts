import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { RoutingService } from '../../core/routing/routing.service';
import { AfterLogin } from './after-login';

describe('after a login over /crm/tier?from=1', () => {
  it.each([
    ['/crm/tier?from=1', 1, 'closes'],
    ['/crm/tier', 1, 'closes'],
    // A link has opened the login: going back would leave the app.
    ['/crm/tier', undefined, 'opens'],
    ['/crm/tier?from=2', 1, 'opens'],
    ['/crm/wallet', 1, 'opens'],
  ])('the way to %s with %s entries to go back over %s a page', (target, auxDepth, way) => {
    startCore({ groupId: 1, brandId: 10 });
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/crm/tier(modal:auth/login)?from=1');
    vi.spyOn(TestBed.inject(Location), 'getState').mockReturnValue({ auxDepth });
    const routing = TestBed.inject(RoutingService);
    const closes = vi.spyOn(routing, 'navigateCloseAllModal').mockReturnValue();
    const opens = vi.spyOn(routing, 'navigate').mockReturnValue();
    void TestBed.inject(AfterLogin).open(target);
    expect({ closes: closes.mock.calls.length, opens: opens.mock.calls.length }).toEqual({
      closes: way === 'closes' ? 1 : 0,
      opens: way === 'opens' ? 1 : 0,
    });
  });
});
