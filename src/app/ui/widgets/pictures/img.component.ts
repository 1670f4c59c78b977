import { ChangeDetectionStrategy, Component, computed, input, signal, booleanAttribute } from '@angular/core';
import { type Images, PICTURE_WIDTH, patchUrl, pictureOf } from '../../../core/config/picture-address';
import { pageGlobal } from '../../../model/page-global';
import { IconComponent } from './icon.component';

/** A brand, store, category, item or other record with pictures. */
export interface PictureContent {
  name?: string;
  images?: unknown;
}

/**
 * Shows a record's picture in a box that keeps its ratio before, while and after the picture loads.
 * `alt` stays empty where the record's name stands beside the picture.
 */
@Component({
  selector: 'app-img',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [IconComponent],
  host: { '[class.h-full]': 'drawnAsBackground()' },
  template: `
    @if (address() || !hideEmpty()) {
      <div
        class="wrapper relative overflow-hidden bg-cover"
        [style.background]="boxBackground()"
        [style.background-size]="'cover'"
        [style.padding-top]="drawnAsBackground() ? '0px' : 100 / (ratio() || 1) + '%'"
        [style.height]="drawnAsBackground() ? '100%' : ''"
      >
        @if (!address()) {
          @if (fallback() === 'name' && name()) {
            <div class="absolute inset-0 center text-ink-soft">
              <div class="center w-full p-3 noimg-cat-name">{{ name() }}</div>
            </div>
          } @else if (fallback() === 'prefix' && name()) {
            <div class="absolute inset-0 center text-xl font-semibold text-ink-soft">{{ prefix() }}</div>
          } @else if (!fallback() && icon()) {
            <div class="absolute inset-0 center text-ink-soft">
              <app-icon source="mat" [name]="icon()" [size]="24" />
            </div>
          }
        } @else if (!drawnAsBackground()) {
          @if (constrain() === 'contain' && background() !== 'transparent') {
            <!-- A poster keeps its words, and its own colours fill the room beside it. -->
            <img
              class="absolute inset-0 size-full scale-130 object-fill blur-lg"
              alt=""
              loading="lazy"
              decoding="async"
              [class.invisible]="failed() === address()"
              [src]="getUrl(address())"
            />
          }
          <img
            class="absolute inset-0 size-full {{ class() }}"
            [class.loading]="fades() && !loaded()"
            [class.fadeIn]="fades() && loaded()"
            [class.invisible]="!alt() && failed() === address()"
            fetchpriority="high"
            [loading]="eager() ? 'eager' : 'lazy'"
            decoding="async"
            [style.object-fit]="constrain()"
            [alt]="alt()"
            [src]="getUrl(address())"
            (load)="showLoaded()"
            (error)="failed.set(address())"
          />
        }
      </div>
    }
  `,
  styles: `
    @layer components {
      :host {
        display: block;
      }
      /* Classes such as "rounded-md" stand on the host too. */
      .wrapper {
        border-radius: inherit;
      }
      /* Not "display: none": a lazy picture would never be asked for. */
      .loading {
        opacity: 0;
      }
      .fadeIn {
        animation: fade-in 0.5s;
      }
    }
    @keyframes fade-in {
      from {
        opacity: 0;
      }
    }
  `,
})
export class ImgComponent {
  /** Picture where `content` is missing or has none. */
  readonly src = input<string | null>();
  readonly content = input<PictureContent | readonly PictureContent[] | null>();
  /** Which picture of the content. */
  readonly imgName = input('default');
  readonly locale = input<string | null>();
  /** Width divided by height. */
  readonly ratio = input(1);
  /** Width in pixels to ask the image host for; 0 for the full size. */
  readonly pw = input(PICTURE_WIDTH);
  readonly animate = input(false, { transform: booleanAttribute });
  /** Classes of the picture itself. */
  readonly class = input('');
  readonly constrain = input('cover');
  readonly type = input<'' | 'background'>('');
  readonly background = input('transparent');
  /** Shown without a picture: the `icon`, the content's name or the first letter of it. */
  readonly fallback = input<'' | 'name' | 'prefix'>('');
  readonly icon = input('');
  readonly hideEmpty = input(false, { transform: booleanAttribute });
  readonly alt = input('');
  /** For pictures in view: a lazy one is asked for only after the layout. */
  readonly eager = input(false, { transform: booleanAttribute });

  protected readonly address = computed(() => patchUrl(this.contentAddress() || this.src() || '', this.pw()));
  protected readonly drawnAsBackground = computed(() => this.type() === 'background' && !!this.address());
  protected readonly boxBackground = computed(() =>
    this.drawnAsBackground() ? `no-repeat center url(${JSON.stringify(this.address())})` : this.background(),
  );
  protected readonly name = computed(() => first(this.content())?.name ?? '');
  protected readonly prefix = computed(() => [...this.name()][0]);
  protected readonly loaded = signal(false);
  /** The address that did not load: an empty box looks better than the browser's broken picture. */
  protected readonly failed = signal('');
  /** Pictures that arrive at once appear without a fade. */
  protected readonly fades = computed(() => this.animate() && !this.fast());
  private readonly fast = signal(false);
  private readonly created = Date.now();

  /** The brand's replacement for one of the app's own pictures, else the address itself. */
  getUrl(address: string): string {
    const overwrite = pageGlobal().context?.config?.data?.['localAssetsOverwrite'] as
      { images?: Record<string, string> } | undefined;
    return (address.includes('assets/image') && overwrite?.images?.[address]) || address;
  }

  protected showLoaded(): void {
    this.failed.set('');
    if (Date.now() - this.created < 500) this.fast.set(true);
    this.loaded.set(true);
  }

  private contentAddress(): string | undefined {
    const content = this.content();
    const images = (content as PictureContent | undefined)?.images ?? first(content)?.images;
    return pictureOf(images as Images | undefined, this.imgName(), this.locale());
  }
}

function first(
  content: PictureContent | readonly PictureContent[] | null | undefined,
): PictureContent | undefined {
  return (Array.isArray(content) ? content[0] : content) as PictureContent | undefined;
}
