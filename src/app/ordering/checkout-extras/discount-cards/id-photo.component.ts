/*
 * Shows the state of one card's ID photo and passes taps on to IdPhotoUpload. The service writes
 * uploadStatus to the card, and the template switches on it, so the component keeps no state of
 * its own. Cancelled and removed uploads both fall to the default case and bring back the prompt.
 * The prompt reads the click count in $event.detail: a first tap has 1 and opens the picker, while
 * the second of a double tap has 2 and is ignored.
 */
import { Component, inject, input } from '@angular/core';
import { screenParts } from '../../../ui/widgets/screen-parts';
import type { Card } from './card-form';
import { IdPhotoUpload } from './id-photo-upload';

/** Asks for the photo of a card's ID, and shows how far it has come. */
@Component({
  selector: 'app-id-photo',
  imports: [screenParts],
  host: { class: 'block', 'aria-live': 'polite' },
  template: `
    @switch (card().value.uploadStatus) {
      @case ('uploading') {
        <div class="ui-row rounded-md bg-sunken pr-2 pl-4">
          <span class="ui-spinner size-6 border-2"></span>
          <span class="ui-row-text">{{ 'byod.dialogs.ph-discount-dialog.uploading' | translate }}</span>
          <button type="button" class="ui-btn ui-btn-text ui-btn-small" (click)="upload.cancelUpload(card())">
            {{ 'byod.dialogs.ph-discount-dialog.cancel' | translate }}
          </button>
        </div>
      }
      @case ('uploaded') {
        <div class="ui-row rounded-md bg-sunken py-0 pr-1 pl-4">
          <app-icon source="mat" name="attach_file" />
          <span class="ui-row-text">{{ 'byod.dialogs.ph-discount-dialog.image-uploaded' | translate }}</span>
          <button
            appIconButton="close"
            class="text-ink-soft"
            size="20"
            label="byod.dialogs.ph-discount-dialog.remove-image"
            (click)="upload.removeUploaded(card())"
          ></button>
        </div>
      }
      @default {
        <!-- The second half of a double tap on "Cancel" would land here. -->
        <button
          type="button"
          class="flex w-full flex-col items-center gap-2 rounded-md border border-dashed border-ink-soft p-4 text-center"
          (click)="$event.detail > 1 || upload.clickUploadValid(card())"
        >
          <app-icon class="text-brand-ink" source="mat" name="cloud_upload" size="32" />
          <span class="text-sm font-medium">
            {{ 'byod.dialogs.ph-discount-dialog.upload-image-tips' | translate }}
          </span>
          <span class="ui-note w-full border-t border-line pt-2">
            {{ 'byod.dialogs.ph-discount-dialog.list-of-ids' | translate }}<br />
            {{ 'byod.dialogs.ph-discount-dialog.ids-list' | translate }}
          </span>
          <span class="ui-note">
            {{ 'byod.dialogs.ph-discount-dialog.maximum-file-size' | translate }}{{ 'day.colon' | translate
            }}{{ upload.photoSizeLimit }} MB
          </span>
        </button>
      }
    }
  `,
})
export class IdPhotoComponent {
  /**
   * The signal changes only when another card is passed in. A change of the card's value does not
   * notify it, so the new status appears when the view is next checked.
   */
  readonly card = input.required<Card>();

  /**
   * Not provided here, so photo components under the same provider share one instance, and with it
   * the guard against preparing two photos at once.
   */
  protected readonly upload = inject(IdPhotoUpload);
}
