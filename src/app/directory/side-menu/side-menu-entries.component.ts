import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { MemberContext } from '../../core/context/member-context';
import { PlatformService } from '../../core/platform/platform.service';
import { addLaterMenus } from '../../core/routing/later-menus';
import type { MenuItem } from '../../core/routing/menu-item';
import { NavigationMenuService } from '../../core/routing/navigation-menu.service';
import { RoutingService } from '../../core/routing/routing.service';
import { screenParts } from '../../ui/widgets/screen-parts';

addLaterMenus();

/** The entries of the side menu that are for this guest and this page. One with children unfolds; its host opens the others. */
@Component({
  selector: 'app-side-menu-entries',
  imports: [NgTemplateOutlet, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    <nav class="ui-body py-2" [attr.aria-label]="'buttons.menu' | translate">
      @for (item of menuItems; track $index) {
        <ng-container *ngTemplateOutlet="entry; context: { $implicit: item }" />
      }
    </nav>
    @if (stickyMenuItems.length && !titlesOnly()) {
      <div class="border-t border-current/25 py-2">
        @for (item of stickyMenuItems; track $index) {
          <ng-container *ngTemplateOutlet="entry; context: { $implicit: item }" />
        }
      </div>
    }

    <ng-template #entry let-item let-isChild="isChild">
      @let unfolds = !isChild && !titlesOnly() && !!item.children?.length;
      @let isExpanded = expandedItem() === item;
      <button
        type="button"
        class="ui-row border-0 px-5 hover:bg-hovered"
        [class]="isChild ? 'min-h-12 pl-10' : 'text-base'"
        [attr.aria-expanded]="unfolds ? isExpanded : null"
        (click)="unfolds ? expandedItem.set(isExpanded ? null : item) : picked.emit(item)"
      >
        @if (item.icon?.name && !titlesOnly()) {
          <app-icon class="text-inherit" [source]="item.icon.src ?? 'custom'" [name]="item.icon.name" />
        }
        <span class="ui-row-text" [class.text-center]="titlesOnly()">{{ item.title | translate }}</span>
        @if (unfolds) {
          <app-icon
            source="mat"
            name="expand_more"
            class="text-inherit transition-transform duration-300"
            [class.rotate-180]="isExpanded"
          />
        }
      </button>
      @if (isExpanded) {
        <div animate.enter="expandTrigger" animate.leave="expandTrigger leaving">
          @for (child of item.children; track $index) {
            <ng-container *ngTemplateOutlet="entry; context: { $implicit: child, isChild: true }" />
          }
        </div>
      }
    </ng-template>
  `,
})
export class SideMenuEntriesComponent {
  /** No icons, no children and no entries at the bottom. */
  readonly titlesOnly = input(false);
  readonly picked = output<MenuItem>();

  private readonly menus = inject(NavigationMenuService);
  private readonly channel = inject(PlatformService).getChannel();
  private readonly url = inject(RoutingService).getPrimaryPath();
  private readonly isMember = inject(MemberContext).isMember();

  protected readonly menuItems = this.shown(this.menus.getSideMenuItems(this.channel));
  protected readonly stickyMenuItems = this.shown(this.menus.getSideMenuStickyItems(this.channel));
  protected readonly expandedItem = signal<MenuItem | null>(null);

  private shown(items: MenuItem[]): MenuItem[] {
    return items
      .map((item) => ({ ...item, children: this.shown(item.children ?? []) }))
      .filter((item) => this.menus.shouldDisplay(item, this.isMember, this.url));
  }
}
