import { NgTemplateOutlet } from '@angular/common';
import {
  AfterViewInit,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Input,
  NgZone,
  OnInit,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { interval, take } from 'rxjs';
import { PlatformService } from '../../../../core/platform/platform.service';
import { BaseComponent } from '../base-component';
import { ThemeDynamicComponent } from '../theme-dynamic.component';
import type { ThemeSpec } from '../theme-spec';

const DEFAULT_NAV_HEIGHT = 64;
const MEASUREMENTS = 10;

/** Lays the child nodes out in the areas of a page, each in the one that its `position` names. */
@Component({
  selector: 'theme-container-layout',
  imports: [NgTemplateOutlet, ThemeDynamicComponent],
  templateUrl: './container-layout.component.html',
  styleUrl: './container-layout.component.scss',
})
export class ContainerLayoutComponent extends BaseComponent implements OnInit, AfterViewInit {
  @Input() loading = false;
  @Input() empty = false;
  @Input() over = false;
  @Input() showNav = true;
  @Input() layout = 'default';
  @Input() subLayout = 'default';
  /** In pixels; without it the side columns stand below the navigation area. */
  @Input() stickyTop?: number;

  navHeight = DEFAULT_NAV_HEIGHT;
  childrens: Record<string, ThemeSpec[]> = {};

  protected readonly platformService = inject(PlatformService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly nav = viewChild.required<ElementRef<HTMLElement>>('nav');
  private readonly zone = inject(NgZone);

  constructor() {
    super();
    if (inject(ActivatedRoute).snapshot.data['navbar'] === false) {
      console.log('route config hide nav');
      this.showNav = false;
    }
  }

  override get hostClasses(): string {
    return `${super.hostClasses} ml-${this.layout} sl-${this.subLayout}`;
  }

  protected get isShown(): boolean {
    return !this.loading && !this.empty;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    for (const node of this.spec?.children ?? [])
      (this.childrens[node.position || 'center'] ??= []).push(node);
  }

  /** The nodes of the navigation area arrive one by one, so its height settles within some seconds. */
  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() =>
      interval(1000)
        .pipe(take(MEASUREMENTS), takeUntilDestroyed(this.destroyRef))
        .subscribe(() => this.measureNav()),
    );
  }

  private measureNav(): void {
    const height = this.nav().nativeElement.offsetHeight;
    if (height <= 10 || height === this.navHeight) return;
    console.log('auto navHeight', height);
    this.navHeight = height;
    this.zone.run(() => this.changeDetector.markForCheck());
  }
}
