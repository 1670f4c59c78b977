import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  effect,
  input,
  signal,
  viewChild,
  booleanAttribute,
} from '@angular/core';
import { TrackVisibilityDirective } from '../../behaviours/track-visibility.directive';

type Videos = Record<string, { url?: string } | undefined>;

/** A record whose short films lie beside its pictures. */
export interface VideoContent {
  videos?: unknown;
}

/** Shows its projected picture until the record's short film can play, then the film while it is in view or pointed at. */
@Component({
  selector: 'app-animated-thumbnail',
  imports: [TrackVisibilityDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div
      appTrackVisibility
      (visibile)="showFilm(autoPlayOnVisible())"
      (hidden)="stopFilm(autoPlayOnVisible())"
      (mouseenter)="showFilm(autoPlayOnHover())"
      (mouseleave)="rewindFilm()"
    >
      @if (!videoReady()) {
        <ng-content />
      }
      @for (address of addresses(); track address) {
        <video
          #film
          class="mx-auto"
          [class.hidden]="!videoReady()"
          loop
          [muted]="true"
          playsinline
          aria-hidden="true"
          tabindex="-1"
          (canplay)="useFilm(film, address)"
        >
          <source [src]="address" type="video/webm" />
        </video>
      }
    </div>
  `,
  styles: `
    @layer components {
      :host {
        display: block;
      }
    }
  `,
})
export class AnimatedThumbnailComponent {
  readonly content = input<VideoContent | readonly VideoContent[] | null>();
  readonly videoName = input('default');
  /** Film where `content` is missing or has none. */
  readonly videoSource = input('');
  readonly autoPlayOnVisible = input(true, { transform: booleanAttribute });
  readonly autoPlayOnHover = input(false, { transform: booleanAttribute });

  /** None or one: a new address gets a new film element. */
  protected readonly addresses = computed(() => {
    const address = this.contentAddress() || this.videoSource();
    return address && !this.calm ? [address] : [];
  });
  protected readonly videoReady = computed(() => this.addresses().includes(this.readyAddress()));
  protected videoPlaying = false;

  private readonly film = viewChild<ElementRef<HTMLVideoElement>>('film');
  private readonly readyAddress = signal('');
  /** Guests who ask for less motion keep the picture. */
  private readonly calm = !!window.matchMedia?.('(prefers-reduced-motion: reduce)').matches;

  constructor() {
    effect(() => {
      if (this.film() && this.videoPlaying) this.play();
    });
  }

  protected showFilm(wanted: boolean): void {
    if (!wanted) return;
    this.videoPlaying = true;
    this.play();
  }

  protected stopFilm(wanted: boolean): void {
    if (!wanted) return;
    this.videoPlaying = false;
    this.film()?.nativeElement.pause();
  }

  protected rewindFilm(): void {
    this.stopFilm(this.autoPlayOnHover());
    const film = this.film()?.nativeElement;
    if (this.autoPlayOnHover() && film?.currentTime) film.currentTime = 0;
  }

  protected useFilm(film: HTMLVideoElement, address: string): void {
    film.muted = true;
    this.readyAddress.set(address);
  }

  private play(): void {
    // Refused when the film can't be loaded or is stopped before it has started: the picture stays.
    this.film()
      ?.nativeElement.play()
      ?.catch(() => undefined);
  }

  private contentAddress(): string | undefined {
    const content = this.content();
    const record = (Array.isArray(content) ? content[0] : content) as VideoContent | undefined;
    return (record?.videos as Videos | undefined)?.[this.videoName()]?.url;
  }
}
