import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { settle } from '../../../../testing/core';
import { DialogService } from '../../../core/dialog/dialog.service';
import { SecureVerifyDialogComponent, type SecureVerifyInput } from './secure-verify-dialog.component';

function open(input: SecureVerifyInput) {
  const seen = { callback: vi.fn(), close: vi.fn(), showAlert: vi.fn() };
  const dialog = { close: seen.close, addPanelClass: (): object => dialog };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: MAT_DIALOG_DATA, useValue: { ...input, callback: seen.callback } },
      { provide: MatDialogRef, useValue: dialog },
      { provide: DialogService, useValue: { showAlert: seen.showAlert, superloading: vi.fn() } },
    ],
  });
  const fixture = TestBed.createComponent(SecureVerifyDialogComponent);
  fixture.detectChanges();
  return { ...seen, frame: (fixture.nativeElement as HTMLElement).querySelector('iframe') };
}

it.each<[SecureVerifyInput, string, boolean]>([
  [{ body: '<p>Bank</p>', url: 'https://bank.example/' }, `${location.origin}/secure-frame.html`, false],
  [{ url: `${location.origin}/bank` }, `${location.origin}/bank`, false],
  [{ url: 'https://bank.example/' }, 'https://bank.example/', true],
])("shows %j without the app's origin", (input, address, keepsOwnOrigin) => {
  const { frame } = open(input);
  expect(frame?.src).toBe(address);
  expect(frame?.getAttribute('sandbox')?.includes('allow-same-origin')).toBe(keepsOwnOrigin);
});

it('refuses an address that would run code', async () => {
  const { frame, close, showAlert, callback } = open({ url: ' javascript:alert(1)' });
  await settle();
  expect(frame).toBeNull();
  expect([close, showAlert, callback].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);
});

it('takes one result, and only from its own frame', () => {
  const { frame, callback, close } = open({ body: '<p>Bank</p>' });
  const post = (data: string, source: object | null) =>
    window.dispatchEvent(
      Object.defineProperty(new MessageEvent('message', { data }), 'source', { value: source }),
    );
  for (const source of [window, null, { parent: window }]) post('success', source);
  post('SUCCESS', frame!.contentWindow);
  expect(close).not.toHaveBeenCalled();
  post('failed', { parent: frame!.contentWindow });
  post('success', frame!.contentWindow);
  expect(callback.mock.calls).toEqual([['failed']]);
});
