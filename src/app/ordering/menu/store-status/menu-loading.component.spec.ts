import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MenuLoadingComponent } from './menu-loading.component';

describe('MenuLoadingComponent', () => {
  it('counts the wait from the latest load, not from the first', () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(MenuLoadingComponent);
    const reloads: object[] = [];
    fixture.componentInstance.reload.subscribe((event) => reloads.push(event));
    const button = () => (fixture.nativeElement as HTMLElement).querySelector('button');
    const wait = (seconds: number) => {
      vi.advanceTimersByTime(seconds * 1000);
      fixture.detectChanges();
      return !!button();
    };
    const setLoading = (loading: boolean) => {
      fixture.componentRef.setInput('loading', loading);
      fixture.detectChanges();
    };

    setLoading(true);
    wait(20);
    setLoading(false);
    setLoading(true);
    expect([wait(20), wait(10)]).toEqual([false, true]);
    setLoading(false);
    expect(button()).toBeTruthy();
    button()!.click();
    expect([wait(29), wait(1), reloads]).toEqual([false, true, [{}]]);
    vi.useRealTimers();
  });
});
