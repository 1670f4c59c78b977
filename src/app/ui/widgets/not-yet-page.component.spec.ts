import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { RoutingService } from '../../core/routing/routing.service';
import { NotYetPageComponent } from './not-yet-page.component';

describe('NotYetPageComponent', () => {
  it.each([
    ['closes as a modal', ['/menu', '/menu(modal:soon)'], 'close'],
    ['closes as a modal after a reload', ['/menu(modal:soon)'], 'close'],
    ['leads home as the first page of a visit', ['/soon'], 'home'],
  ])('%s', async (_case, addresses, way) => {
    startCore({ groupId: 1, brandId: 2 });
    const router = TestBed.inject(Router);
    router.resetConfig([
      { path: 'soon', outlet: 'modal', component: NotYetPageComponent },
      { path: '**', component: NotYetPageComponent },
    ]);
    const ways: string[] = [];
    const routing = TestBed.inject(RoutingService);
    vi.spyOn(routing, 'goHome').mockImplementation(() => void ways.push('home'));
    vi.spyOn(routing, 'navigateCloseModal').mockImplementation(() => void ways.push('close'));
    for (const address of addresses) await router.navigateByUrl(address);

    // Like every modal it is made when the navigation has ended.
    const fixture = TestBed.createComponent(NotYetPageComponent);
    await fixture.whenStable();
    (fixture.nativeElement as HTMLElement).querySelector('button')!.click();
    expect(ways).toEqual([way]);
  });
});
