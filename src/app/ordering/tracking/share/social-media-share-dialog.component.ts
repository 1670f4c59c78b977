import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { SettingManager } from '../../../core/config/setting-manager';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { shareButtons } from './share-targets';
import { SocialMediaButtonComponent } from './social-media-button.component';

const PER_VIEW = 5;

/** The ways to share a link, where the system has no sheet of its own. */
@Component({
  selector: 'app-social-media-share-dialog',
  imports: [SocialMediaButtonComponent, screenParts],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'block overflow-hidden rounded-[inherit]' },
  template: `
    <app-sub-bar
      closeBackBehaviour
      [back]="false"
      [title]="'byod.components.order-card.share' | translate"
      (backed)="closeClicked()"
    />
    <div class="flex items-start pt-2 pb-6" [class.px-4]="!lastStart">
      @if (lastStart) {
        <button
          appIconButton="chevron_left"
          class="mt-1.5 w-8 flex-none"
          label="byod.components.share.previous"
          [class.ui-dim]="!start()"
          (click)="turn(-1)"
        ></button>
      }
      <div class="flex min-w-0 flex-1 justify-center gap-[5px]">
        @for (name of inView(); track start() + $index) {
          <app-social-media-button class="min-w-0 basis-1/5" [type]="name" [url]="url" />
        }
      </div>
      @if (lastStart) {
        <button
          appIconButton="chevron_right"
          class="mt-1.5 w-8 flex-none"
          label="byod.components.share.next"
          [class.ui-dim]="start() === lastStart"
          (click)="turn(1)"
        ></button>
      }
    </div>
  `,
})
export class SocialMediaShareDialogComponent {
  readonly url = inject<{ url: string }>(MAT_DIALOG_DATA).url;
  readonly buttonList = shareButtons(inject(SettingManager).get('desktopShareOption', []));

  protected readonly lastStart = Math.max(0, this.buttonList.length - PER_VIEW);
  protected readonly start = signal(0);
  protected readonly inView = computed(() => this.buttonList.slice(this.start(), this.start() + PER_VIEW));

  private readonly dialogRef = inject(MatDialogRef);

  closeClicked(): void {
    this.dialogRef.close({ action: 'close' });
  }

  protected turn(direction: 1 | -1): void {
    this.start.update((start) => Math.min(Math.max(0, start + direction * PER_VIEW), this.lastStart));
  }
}
