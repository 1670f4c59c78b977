import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { OrderContext } from '../../core/context/order-context';
import { PlatformService } from '../../core/platform/platform.service';
import { Data } from '../../model/data';
import { Menu } from '../../model/store/store';
import { LayoutService } from './layout.service';

it.each([
  [
    1200,
    false,
    { catLayout: 'sideMenu', itemLayout: 'grid3' },
    ['sticky', 'MULTI_CAT_FLAT', 'order-sidecat', false, 3],
  ],
  [400, false, { catLayout: 'grid' }, ['default', 'MULTI_CAT', 'order-default', true, 1]],
  [1200, true, {}, ['default', 'SINGLE_CAT', 'order-default', false, 1]],
])('a screen of %i pixels, kiosk %s, settings %j', (width, kiosk, settings, expected) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(width);
  if (kiosk) TestBed.inject(PlatformService).platform = 'kiosk';
  const service = TestBed.inject(LayoutService);
  service.pickLayout();
  expect(service.layout).toBeUndefined();

  TestBed.inject(OrderContext).menu = Data.toData(Menu, { settings });
  service.pickLayout();
  const { layout, gridType, subLayout, catMode, gridColumns } = service;
  expect([layout, gridType, subLayout, catMode, gridColumns]).toEqual(expected);
  vi.restoreAllMocks();
});
