import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import { SentryService } from '../platform/sentry.service';
import { AppErrorHandler } from './app-error-handler';
import { DialogService } from './dialog.service';

it('every error is reported with the build that it comes from, and guests hear of those with a text', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  startCore();
  const toast = vi.spyOn(TestBed.inject(DialogService), 'showToast').mockReturnValue();
  const report = vi.spyOn(TestBed.inject(SentryService), 'captureException').mockReturnValue();
  const tag = vi.spyOn(TestBed.inject(SentryService), 'setTag').mockReturnValue();
  document.documentElement.dataset['build'] = '1.2.3 abc1234';
  const handler = TestBed.inject(AppErrorHandler);
  handler.handleError(new Error('Oops'));
  expect(toast).not.toHaveBeenCalled();
  handler.handleError({ name: 'points-not-enough', layout: 'toast' });
  expect(toast).toHaveBeenCalledWith('error-codes.points-not-enough.message', 1000, 'bottom');
  expect(report).toHaveBeenCalledTimes(2);
  expect(tag).toHaveBeenCalledWith('build', '1.2.3 abc1234');
  delete document.documentElement.dataset['build'];
});
