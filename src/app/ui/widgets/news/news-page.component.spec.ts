import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';
import NewsPageComponent from './news-page.component';

const ads = [
  { id: 1, name: 'Noodle week', trigger: ['home-news'] },
  { id: 2, name: 'Pizza night', trigger: ['home-promote'] },
];

it.each([
  [{}, 'Noodle week', 'Pizza night'],
  [{ type: 'promos' }, 'Pizza night', 'Noodle week'],
])('opened with %j, the news page lists "%s" and not "%s"', async (input, shown, other) => {
  startCore({ brandId: 10 });
  TestBed.inject(AppContext).ads = ads as AppContext['ads'];
  vi.spyOn(TestBed.inject(RoutingService), 'getAuxInput').mockReturnValue(input);
  const fixture = TestBed.createComponent(NewsPageComponent);
  await fixture.whenStable();
  const { textContent } = fixture.nativeElement as HTMLElement;
  expect(textContent).toContain(shown);
  expect(textContent).not.toContain(other);
});
