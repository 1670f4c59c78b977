import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PlatformService } from '../../core/platform/platform.service';
import { RedrawService } from './redraw';

it('has the wide layout on a tablet that was turned while the app was loading', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  const width = vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(712);
  const platform = TestBed.inject(PlatformService);
  expect(platform.platform).toBe('tablet');
  width.mockReturnValue(1138);
  window.dispatchEvent(new Event('resize'));
  TestBed.inject(RedrawService);
  expect(platform.platform).toBe('desktop');
  vi.restoreAllMocks();
});
