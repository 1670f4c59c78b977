import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { startCore } from '../../../testing/core';
import { DialogService } from '../../core/dialog/dialog.service';
import { LAZY_CODE } from '../../core/routing/lazy-code-table';
import { BasePage } from './base-page';

@Component({ template: '' })
class Page extends BasePage {
  interval = 0;
  refreshed = 0;

  override getUIRefreshInterval(): number {
    return this.route.snapshot.data['interval'] ?? 0;
  }

  override onRefreshUI(): void {
    this.refreshed++;
  }
}

describe('BasePage', () => {
  async function open(url: string, data: object = {}): Promise<[Page, RouterTestingHarness]> {
    startCore({ groupId: 1, brand: { id: 2 } }, [{ provide: LAZY_CODE, useValue: {} }]);
    TestBed.inject(Router).resetConfig([{ path: 'store/:storeId', component: Page, data }]);
    const harness = await RouterTestingHarness.create();
    return [await harness.navigateByUrl(url, Page), harness];
  }

  it.each([
    [500, 0],
    [501, 2],
  ])('with an interval of %i ms refreshes %i times a second', async (interval, times) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const [page, harness] = await open('/store/1', { interval });
    page.startTimer(interval === 500 ? 5000 : 10);
    vi.advanceTimersByTime(1100);
    expect(page.refreshed).toBe(times);
    harness.fixture.destroy();
    vi.advanceTimersByTime(9000);
    expect(page.refreshed).toBe(times);
    vi.useRealTimers();
  });

  it.each([
    [{ preloader: true }, 0],
    [{ preloader: 'true' }, 1],
  ])('with the route data %j dismisses the preloader %i times', async (data, times) => {
    const dismiss = vi.spyOn(DialogService.prototype, 'dismissPreLoader').mockReturnValue();
    await open('/store/1', data);
    expect(dismiss).toHaveBeenCalledTimes(times);
    dismiss.mockRestore();
  });

  it('hears of later changes of its address only', async () => {
    const [page, harness] = await open('/store/1?mode=dinein');
    const heard: object[] = [];
    page.listenParams((params) => heard.push(params));
    await harness.navigateByUrl('/store/1?mode=takeaway');
    await harness.navigateByUrl('/store/2?mode=takeaway');
    expect(heard).toEqual([{ mode: 'takeaway' }, { storeId: '2' }]);
  });

  it('finds texts and pictures of records', async () => {
    const [page] = await open('/store/1');
    const record = { name: 'Tea', name_zh: '', name_ja: '茶', 'name_en-GB': 'Cuppa', images: { logo: {} } };
    expect(['zh', 'ja', 'en-GB'].map((lang) => page.getLangValue(record, 'name', lang))).toEqual([
      'Tea',
      '茶',
      'Tea',
    ]);
    expect([page.hasImage(record, 'banner'), page.hasImage([]), page.hasImage(null)]).toEqual([
      true,
      false,
      false,
    ]);
    expect([page.matchElement('old', 'details'), page.matchElement('old', 'details', true)]).toEqual([
      true,
      false,
    ]);
  });
});
