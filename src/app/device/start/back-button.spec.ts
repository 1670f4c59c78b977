import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { MatSnackBar } from '@angular/material/snack-bar';
import { startCore } from '../../../testing/core';
import AlertDialogComponent from '../../core/dialog/alert-dialog.component';
import { RoutingService } from '../../core/routing/routing.service';
import { BackButton } from './back-button';

it.each([
  [
    'closes a message, and stays on the page',
    () => TestBed.inject(MatDialog).open(AlertDialogComponent, { data: { message: 'Sold out' } }),
    0,
  ],
  ['leaves a page with a notice over it', () => TestBed.inject(MatSnackBar).open('On hold'), 1],
])('the back button of a phone %s', (_, open, steps) => {
  startCore({ brandId: 10 });
  const routing = TestBed.inject(RoutingService);
  const back = vi.spyOn(routing, 'back').mockReturnValue();
  vi.spyOn(routing, 'isRoot').mockReturnValue(false);
  open();
  TestBed.inject(BackButton).press(true);
  expect(back).toHaveBeenCalledTimes(steps);
});

it('the back button of a phone leaves a page by its own arrow before it asks to leave the app', () => {
  startCore({ brandId: 10 });
  vi.spyOn(TestBed.inject(RoutingService), 'isRoot').mockReturnValue(true);
  const ask = vi.spyOn(TestBed.inject(BackButton), 'confirmExit').mockReturnValue();
  const arrow = document.createElement('button');
  arrow.innerHTML = '<app-icon name="arrow_back_ios"></app-icon>';
  const left = vi.fn(() => arrow.remove());
  arrow.addEventListener('click', left);
  document.body.append(arrow);
  const press = () => TestBed.inject(BackButton).press(true);
  press();
  expect([left, ask].map((call) => call.mock.calls.length)).toEqual([1, 0]);
  press();
  expect(ask).toHaveBeenCalledOnce();
});
