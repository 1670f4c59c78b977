import { CUSTOM_ELEMENTS_SCHEMA, Component, input, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { HostButton } from './host-button';

@Component({ selector: 'app-wallet', template: '' })
class WalletComponent {
  isJsCreateCheckoutBtn = false;
  readonly button = new HostButton('pay-here', this);
}

/** A page over another that has a place for a wallet's button. */
@Component({
  imports: [WalletComponent],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    <main><div id="pay-here"></div></main>
    <router-outlet />
    <main>
      <app-wallet />
      @if (hasPlace()) {
        <div id="pay-here"></div>
      }
    </main>
  `,
})
class PagesComponent {
  readonly hasPlace = input(false);
  readonly wallet = viewChild.required(WalletComponent);
}

it.each([false, true])(
  "draws a wallet's button only into its own page, which has a place: %s",
  (hasPlace) => {
    const fixture = TestBed.createComponent(PagesComponent);
    fixture.componentRef.setInput('hasPlace', hasPlace);
    fixture.detectChanges();
    const { wallet } = fixture.componentInstance;
    wallet().button.show((place) => {
      place.append('Pay');
      return () => place.replaceChildren();
    });
    const pages = (fixture.nativeElement as HTMLElement).querySelectorAll('main');
    expect([...pages].map((page) => page.textContent.trim())).toEqual(['', hasPlace ? 'Pay' : '']);
    expect(wallet().isJsCreateCheckoutBtn).toBe(hasPlace);
  },
);
