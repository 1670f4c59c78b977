/*
 * Tests the picture widgets through what they leave in the DOM: the address an image asks for, the
 * picture chosen for a record, the film laid over a picture and the icon symbols. Small host
 * components hold the inputs in signals, so a test changes a record in place and sees whether
 * anything of the former one stays. Every DOM read comes after `whenStable()`, since a signal
 * change is drawn later. Settings of the page go in through the shared `pageGlobal()` object and
 * have to be there before the code that reads them runs.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { edition } from '../../../core/config/edition';
import { patchUrl } from '../../../core/config/picture-address';
import { pageGlobal } from '../../../model/page-global';
import { AnimatedThumbnailComponent } from './animated-thumbnail.component';
import { IconComponent } from './icon.component';
import { ImgComponent, PictureContent } from './img.component';

/**
 * Addresses on this host are the ones rewritten; the row with another host expects its address
 * back unchanged.
 */
const host = `https://${edition.images.product}`;

describe('ImgComponent', () => {
  @Component({
    imports: [ImgComponent],
    template: `<app-img [content]="dish()" src="/plate.png" [locale]="locale()" />`,
  })
  class Menu {
    readonly dish = signal<PictureContent | null>(null);
    readonly locale = signal('');
  }

  it.each([
    [`${host}/abc=w300`, 500, {}, `${host}/abc=w500`],
    [`${host}/abc`, 0, {}, `${host}/abc=s0`],
    [`${host}/abc=w500-rw-v1`, 500, { webp: true }, `${host}/abc=w500-rw-v1`],
    [
      `${host}/x/abc`,
      500,
      { network: 'cn', profile: { imgHost2: 'https://cn.example' } },
      'https://cn.example/abc=w500',
    ],
    ['https://elsewhere.example/abc', 500, { webp: true }, 'https://elsewhere.example/abc'],
    ['', 500, {}, ''],
  ])('asks for %s in the width %i on the page %j', (url, width, page, address) => {
    // `patchUrl` is given just an address and a width, so the page's fields must be merged into
    // the global object first.
    Object.assign(pageGlobal(), page);
    expect(patchUrl(url, width)).toBe(address);
  });

  it('never shows the picture of the record before', async () => {
    const fixture = TestBed.createComponent(Menu);
    const src = async () => {
      await fixture.whenStable();
      return (fixture.nativeElement as HTMLElement).querySelector('img')?.getAttribute('src');
    };
    // The top-level `url_zh` is empty, so the `zh` locale has to find its picture under `others`.
    fixture.componentInstance.dish.set({
      images: { logo: { url: '/tea.png', url_zh: '', others: { url_zh: '/cha.png' } } },
    });
    expect(await src()).toBe('/tea.png');
    fixture.componentInstance.locale.set('zh');
    expect(await src()).toBe('/cha.png');
    // A record without images falls back to the `src` of the element, not to the last picture
    // shown.
    fixture.componentInstance.dish.set({ name: 'Soup' });
    expect(await src()).toBe('/plate.png');
  });
});

describe('AnimatedThumbnailComponent', () => {
  @Component({
    imports: [AnimatedThumbnailComponent],
    template: `<app-animated-thumbnail [content]="dish()"><b>picture</b></app-animated-thumbnail>`,
  })
  class Card {
    readonly dish = signal<object>({ videos: { default: { url: '/tea.webm' } } });
  }

  it('shows the picture until the film of the record can play', async () => {
    // This observer never reports anything, so `canplay` alone decides when the film appears.
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe() {}
        unobserve() {}
      },
    );
    const fixture = TestBed.createComponent(Card);
    await fixture.whenStable();
    const card = fixture.nativeElement as HTMLElement;
    const film = () => card.querySelector('video');
    expect([card.textContent, film()?.classList.contains('hidden')]).toEqual(['picture', true]);
    film()!.dispatchEvent(new Event('canplay'));
    await fixture.whenStable();
    expect([card.textContent, film()?.classList.contains('hidden')]).toEqual(['', false]);
    // Without a video in the new record the film element itself must go, and the projected picture
    // returns.
    fixture.componentInstance.dish.set({ name: 'Soup' });
    await fixture.whenStable();
    expect([card.textContent, film()]).toEqual(['picture', null]);
    vi.unstubAllGlobals();
  });
});

describe('IconComponent', () => {
  const draw = async (name: string) => {
    const fixture = TestBed.createComponent(IconComponent);
    fixture.componentRef.setInput('name', name);
    await fixture.whenStable();
    return (fixture.nativeElement as HTMLElement).querySelector('use');
  };

  it('takes a name as a name, not as markup', async () => {
    // Read as markup, this name would close the `use` element and add an `image` beside it, giving
    // the parent two children instead of one.
    const use = await draw('x"/><image href="x" onerror="alert(1)"/>');
    expect(use?.parentElement?.childElementCount).toBe(1);
    expect(use?.getAttribute('xlink:href')).toContain('sprites.svg#x"/>');
  });

  it('draws a symbol of the brand in place of the own one, without its scripts', async () => {
    const sprite =
      '<svg><symbol id="cart"><path d="M0 0h9" onclick="alert(1)"/><script>alert(1)</script></symbol></svg>';
    pageGlobal().context = { config: { data: { localAssetsOverwrite: { spritesSvg: sprite } } } };
    // The first drawing starts the insertion of the brand's symbols, which ends later; hence the
    // wait before the icon is drawn again.
    await draw('cart');
    await vi.waitFor(() => expect(document.querySelector('symbol#cart path')).toBeTruthy());
    expect(document.querySelector('symbol#cart script, [onclick]')).toBeNull();
    expect((await draw('cart'))?.getAttribute('xlink:href')).toBe('#cart');
    // The brand's sprite has no `pin`, so this name keeps the address of the app's own sprite
    // file.
    expect((await draw('pin'))?.getAttribute('xlink:href')).toBe('assets/icons/sprites.svg#pin');
  });
});
