import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../../testing/core';
import { AppContainerLayoutComponent } from './app-container-layout.component';

describe('AppContainerLayoutComponent', () => {
  const slots = 'nav notice nav2 empty loading header left center right over action footer status'.split(' ');

  @Component({
    imports: [AppContainerLayoutComponent],
    template: `
      <app-container-layout [loading]="state().loading" [empty]="state().empty" [over]="state().over">
        <i nav>nav</i><i notice>notice</i><i nav2>nav2</i><i empty>empty</i><i loading>loading</i>
        <i header>header</i><i left>left</i><i center>center</i><i right>right</i><i over>over</i>
        <i action>action</i><i footer>footer</i><i status>status</i>
      </app-container-layout>
    `,
  })
  class Page {
    readonly state = signal({ loading: false, empty: false, over: false });
  }

  it.each([
    [{}, 'nav notice nav2 header left center right action footer status'],
    [{ loading: true, empty: true }, 'nav empty loading action'],
    [{ over: true }, 'nav notice left center right over action footer status'],
  ])('in the state %j shows %s', async (state, shown) => {
    startCore({});
    const fixture = TestBed.createComponent(Page);
    fixture.componentInstance.state.update((usual) => ({ ...usual, ...state }));
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    expect(slots.filter((slot) => page.querySelector(`i[${slot}]`)).join(' ')).toBe(shown);
  });
});
