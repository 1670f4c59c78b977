import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { startCore } from '../../../testing/core';
import { LateCode } from '../platform/late-code';
import { AppErrorHandler } from './app-error-handler';
import { DialogService } from './dialog.service';

it('a dialog that is out of reach is told, and its opener hears that it was dismissed', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useExisting: AppErrorHandler }] });
  startCore();
  const dialogs = TestBed.inject(DialogService);
  dialogs.setDialogController({ open: vi.fn() });
  const load = () => Promise.reject(new TypeError('Importing a module script failed.'));
  expect(await firstValueFrom(dialogs.openDialog({ load }).afterClosed())).toBeUndefined();
  expect(TestBed.inject(LateCode).isMissing()).toBe(true);
});
