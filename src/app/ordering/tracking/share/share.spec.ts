import { Clipboard } from '@angular/cdk/clipboard';
import { TestBed } from '@angular/core/testing';
import { startServices } from '../../../../testing/enter-store';
import { showOrder } from '../../../../testing/order-card';
import { DialogService } from '../../../core/dialog/dialog.service';
import { ByodQrcodeComponent } from '../card/byod-qrcode.component';
import { AddToCalendarService } from './add-to-calendar.service';
import { shareButtons } from './share-targets';

afterEach(() => vi.restoreAllMocks());

describe('a calendar event', () => {
  const start = new Date(2024, 2, 5, 14, 5).getTime();
  const event = ['Fish & Chips #A1', start, start + 900_000, 'Call +65 1', '1 Bay,\r\nURL:x #01-02'] as const;
  beforeEach(() => void startServices());

  it('reaches Google whole, whatever signs it holds', () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    TestBed.inject(AddToCalendarService).addToCalendar(...event);
    expect(Object.fromEntries(new URL(open.mock.calls[0][0]!).searchParams)).toEqual({
      action: 'TEMPLATE',
      text: event[0],
      dates: '20240305T140500/20240305T142000',
      details: event[3],
      location: event[4],
      trp: 'false',
    });
  });

  it('gets no lines of its own into the file by a line break', () => {
    const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
    TestBed.inject(AddToCalendarService).downloadICSFileForIOS('order-7', ...event);
    const { href } = click.mock.contexts[0] as HTMLAnchorElement;
    expect(decodeURIComponent(href).split('\r\n').slice(6)).toEqual([
      'DTSTART:20240305T140500',
      'DTEND:20240305T142000',
      'LOCATION:1 Bay \\nURL:x #01-02',
      'SUMMARY:Fish & Chips #A1',
      'DESCRIPTION:Call +65 1',
      'END:VEVENT',
      'END:VCALENDAR',
    ]);
  });
});

it.each([
  [['print', 'copy'], ['copy']],
  [
    ['print', 'constructor'],
    ['copy', 'email', 'whatsapp'],
  ],
])('of the ways to share %j the dialog offers %j', (wanted, offered) => {
  expect(shareButtons(wanted)).toEqual(offered);
});

it.each([
  [true, 'Copied'],
  [false, 'Could not copy'],
])('when the clipboard takes the link (%s), the guest reads "%s"', async (takesIt, toast) => {
  const { tap } = showOrder(ByodQrcodeComponent, {}, { settings: { showCopyLocationHrefBtn: true } });
  vi.spyOn(TestBed.inject(Clipboard), 'copy').mockReturnValue(takesIt);
  const dialogs = TestBed.inject(DialogService);
  const showToast = vi.spyOn(dialogs, 'showToast').mockReturnValue();
  tap('Copy Link');
  await vi.waitFor(() => expect(showToast.mock.calls.map(([key]) => dialogs.text(key))).toEqual([toast]));
});
