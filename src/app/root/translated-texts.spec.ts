import { Component, RendererFactory2, input, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TRANSLATION_WAYS, translatePage, type TranslationWay } from '../../testing/translating-browser';
import { keepChanges } from '../core/start/page-changes';
import { followTranslation } from './translated-texts';

@Component({
  selector: 'app-folding',
  template: `@if (isOpen()) {
      <ng-content />
    } @else {
      closed
    }`,
})
class FoldingComponent {
  readonly isOpen = input(true);
}

@Component({
  imports: [FoldingComponent],
  template: `
    <p>
      {{ count() }} dishes
      @if (sum()) {
        for {{ sum() }}
      }
      today <b>{{ time() }}</b> at <i>{{ store() }}</i>
    </p>
    <p>
      @for (name of names(); track name) {
        {{ name }}
      }
    </p>
    <app-folding [isOpen]="isOpen()">until {{ time() }}</app-folding>
    @if (isSent()) {
      sent
    } @else {
      {{ count() }} in the bag
    }
  `,
})
class PageComponent {
  readonly count = signal(1);
  readonly sum = signal('');
  readonly time = signal('12:00');
  readonly store = signal('Pier 4');
  readonly names = signal(['Laksa', 'Satay']);
  readonly isOpen = signal(true);
  readonly isSent = signal(false);
}

function openPage() {
  const fixture = TestBed.createComponent(PageComponent);
  const show = (change: (page: PageComponent) => void) => {
    change(fixture.componentInstance);
    fixture.detectChanges();
  };
  show(() => undefined);
  return { show, host: fixture.nativeElement as HTMLElement };
}

/** What observes the page has heard of each change by then. */
const settled = () => new Promise((done) => setTimeout(done));

async function translate(way: TranslationWay, sign: '¹' | '²') {
  await settled();
  const showOriginal = translatePage({ way, sign });
  await settled();
  return showOriginal;
}

/** What a guest reads, whichever language it is in. */
const read = (host: HTMLElement) => host.textContent.replace(/[¹²]/g, '').replace(/\s+/g, ' ').trim();

describe('in a page that a browser translates', () => {
  let renderer: object;
  let methods: object;

  beforeEach(() => {
    renderer = Object.getPrototypeOf(TestBed.inject(RendererFactory2).createRenderer(null, null));
    methods = Object.getOwnPropertyDescriptors(renderer);
  });

  afterEach(() => {
    Object.defineProperties(renderer, methods as PropertyDescriptorMap);
    window.pageChanges?.observer.disconnect();
    delete window.pageChanges;
  });

  it.each(TRANSLATION_WAYS)(
    'shows all that changes, and nothing of what was there before (%s)',
    async (way) => {
      followTranslation(TestBed.inject(RendererFactory2));
      const { show, host } = openPage();
      const steps: [(page: PageComponent) => void, string][] = [
        [(page) => page.count.set(2), '2 dishes today 12:00 at Pier 4 Laksa Satay until 12:00 2 in the bag'],
        [
          (page) => page.sum.set('$ 9'),
          '2 dishes for $ 9 today 12:00 at Pier 4 Laksa Satay until 12:00 2 in the bag',
        ],
        [
          (page) => page.names.set(['Roti', 'Satay', 'Laksa']),
          '2 dishes for $ 9 today 12:00 at Pier 4 Roti Satay Laksa until 12:00 2 in the bag',
        ],
        [
          (page) => page.isOpen.set(false),
          '2 dishes for $ 9 today 12:00 at Pier 4 Roti Satay Laksa closed 2 in the bag',
        ],
        [
          (page) => page.time.set('12:30'),
          '2 dishes for $ 9 today 12:30 at Pier 4 Roti Satay Laksa closed 2 in the bag',
        ],
        [
          (page) => page.isOpen.set(true),
          '2 dishes for $ 9 today 12:30 at Pier 4 Roti Satay Laksa until 12:30 2 in the bag',
        ],
        [
          (page) => page.time.set('13:00'),
          '2 dishes for $ 9 today 13:00 at Pier 4 Roti Satay Laksa until 13:00 2 in the bag',
        ],
        [
          (page) => page.isSent.set(true),
          '2 dishes for $ 9 today 13:00 at Pier 4 Roti Satay Laksa until 13:00 sent',
        ],
        [(page) => page.sum.set(''), '2 dishes today 13:00 at Pier 4 Roti Satay Laksa until 13:00 sent'],
      ];
      for (const [change, text] of steps) {
        await translate(way, '¹');
        // Into another language.
        await translate(way, '²');
        show(change);
        expect(read(host)).toBe(text);
      }
    },
  );

  // What Angular wants to show while a comment is missing never shows.
  it.each(TRANSLATION_WAYS.slice(0, -1))(
    'brings back what was translated before it follows (%s)',
    async (way) => {
      keepChanges();
      const { show, host } = openPage();
      await new Promise((done) => setTimeout(done));
      await translate(way, '¹');
      show((page) => page.isOpen.set(false));
      await translate(way, '¹');
      followTranslation(TestBed.inject(RendererFactory2));
      show((page) => {
        page.count.set(3);
        page.time.set('12:30');
        page.sum.set('$ 9');
      });
      expect(read(host)).toBe('3 dishes for $ 9 today 12:30 at Pier 4 Laksa Satay closed 3 in the bag');
    },
  );

  it('keeps up after a look at the original', async () => {
    followTranslation(TestBed.inject(RendererFactory2));
    const { show, host } = openPage();
    const showOriginal = await translate('element', '¹');
    showOriginal();
    await settled();
    show((page) => page.count.set(2));
    expect(read(host)).toBe('2 dishes today 12:00 at Pier 4 Laksa Satay until 12:00 2 in the bag');
    await translate('element', '¹');
    show((page) => page.count.set(3));
    expect(read(host)).toBe('3 dishes today 12:00 at Pier 4 Laksa Satay until 12:00 3 in the bag');
  });
});
