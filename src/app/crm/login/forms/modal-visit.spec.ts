import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { startLoginVisit } from '../../../../testing/login-visit';
import { ModalVisit, keptForVisit } from './modal-visit';

class Typed {
  readonly visit = new ModalVisit();
}

/** The login with something typed into it. */
async function open() {
  const visit = await startLoginVisit();
  const page = () => visit.make(() => keptForVisit(Typed, () => new Typed()));
  visit.routing.navigateModal('auth/login');
  await visit.arrival('/menu(modal:auth/login)');
  return { ...visit, page, typed: page(), location: TestBed.inject(Location) };
}

it('what was typed outlasts a modal above it, but not the step back to the page', async () => {
  const { routing, arrival, page, typed, location } = await open();
  routing.navigateModal('directory/agreement');
  await arrival(/agreement/);
  location.back();
  await arrival(/login/);
  expect(page()).toBe(typed);

  location.back();
  await arrival('/menu');
  location.forward();
  await arrival(/login/);
  expect(page()).not.toBe(typed);
});

it('a request that fails after the agreements have closed the page brings back what was typed', async () => {
  const { routing, arrival, page, typed } = await open();
  routing.navigateCloseAllModal();
  await arrival('/menu');
  await typed.visit.reopen(typed);
  await arrival(/login/);
  expect(page()).toBe(typed);
});
