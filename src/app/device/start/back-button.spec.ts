import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { MatSnackBar } from '@angular/material/snack-bar';
import { startCore } from '../../../testing/core';
import { AlertDialogComponent } from '../../core/dialog/alert-dialog.component';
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
