import { Component } from '@angular/core';
import { TestBed, fakeAsync, tick } from '@angular/core/testing';
import { ThrottleClickDirective } from './throttle-click.directive';

it('takes a tap right after one on another button', () => {
  @Component({
    imports: [ThrottleClickDirective],
    template: `<button appThrottleClick (throttleClick)="taps.push('choose')"></button>
      <button (throttleClick)="taps.push('confirm')"></button>`,
  })
  class Page {
    taps: string[] = [];
  }
  const fixture = TestBed.createComponent(Page);
  fixture.detectChanges();
  const [choose, confirm] = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
  for (const button of [choose, confirm, choose, choose]) button.click();
  expect(fixture.componentInstance.taps).toEqual(['choose', 'confirm', 'choose']);
});

it('lets a double tap pay once and keeps it from the card around the button', fakeAsync(() => {
  @Component({
    imports: [ThrottleClickDirective],
    template: `<div (click)="opened = opened + 1">
      <a href="#x" appThrottleClick (throttleClick)="paid = paid + 1">Pay</a>
    </div>`,
  })
  class Card {
    paid = 0;
    opened = 0;
  }
  const fixture = TestBed.createComponent(Card);
  fixture.detectChanges();
  const button = (fixture.nativeElement as HTMLElement).querySelector('a')!;
  const paidAfter = [0, 250, 100].map((wait) => {
    tick(wait);
    button.click();
    return fixture.componentInstance.paid;
  });
  expect(paidAfter).toEqual([1, 1, 2]);
  expect(fixture.componentInstance.opened).toBe(0);
  expect(location.hash).toBe('');
  // The second half is handed over late, by a phone that was busy with the first.
  tick(300);
  button.click();
  tick(100);
  const half = new MouseEvent('click', { cancelable: true });
  tick(400);
  button.dispatchEvent(half);
  expect(fixture.componentInstance.paid).toBe(3);
  tick(300);
}));
