/*
 * Takes a card from the tap on the prompt to an uploaded image id. The photo is chosen, read as a
 * data URL, brought under the size limit and posted; a step that yields nothing ends the chain,
 * having shown a message where one is due. All state the guest sees is written to the card's own
 * controls. The counters map ties each card to its current upload, and settle is the one place
 * that ends an upload's hold on its card.
 */
import { type HttpEvent, HttpEventType } from '@angular/common/http';
import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { interval, type Subscription } from 'rxjs';
import { SettingManager } from '../../../core/config/setting-manager';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { inShell } from '../../../core/platform/shell';
import { CameraPhotoService } from './camera-photo.service';
import type { Card, UploadStatus } from './card-form';
import { type IdPhoto, UNREADABLE } from './photo-picker';

const MEGABYTE = 1024 * 1024;

/** Takes the photo of a card's ID and uploads it. Several cards may upload at once. */
@Injectable()
export class IdPhotoUpload {
  /** In MB. */
  readonly photoSizeLimit = Number(inject(SettingManager).get('SC_PWD.maximumFileSize', 2)) || 2;

  private readonly photoService = inject(CameraPhotoService);
  private readonly context = inject(AppContext);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);
  /** The seconds counter of each card's current upload. No other upload may write to the card. */
  private readonly counters = new Map<Card, Subscription>();
  /**
   * Shared by all cards, but only until the upload starts, so one photo is prepared at a time
   * while earlier uploads go on.
   */
  private isPreparing = false;

  async clickUploadValid(card: Card): Promise<void> {
    if (this.isPreparing) return;
    this.isPreparing = true;
    this.dialogService.superloading(true);
    try {
      const photo = await this.askForPhoto();
      const url = photo && (await this.readPhoto(photo));
      const blob = url && (await this.fitLimit(url));
      // Choosing and reading take time, and the owner of this service may be gone by then; no
      // upload is started in that case.
      if (blob && !this.destroyRef.destroyed) this.upload(card, blob);
    } catch (error) {
      this.dialogService.showError(error);
    } finally {
      // Runs after a failure or an early end too; otherwise the overlay would stay and later taps
      // would be ignored.
      this.isPreparing = false;
      this.dialogService.superloading(false);
    }
  }

  /** The request is left to finish. */
  cancelUpload(card: Card): void {
    this.settle(card, 'cancleUpload');
  }

  /** Also lets go of an upload that is under way. */
  removeUploaded(card: Card): void {
    this.settle(card, 'unUpload');
  }

  private async askForPhoto(): Promise<IdPhoto | void> {
    try {
      return await this.photoService.getPhoto({
        header: this.dialogService.text('byod.dialogs.ph-discount-dialog.get-photo-header'),
        cancel: this.dialogService.text('byod.dialogs.ph-discount-dialog.get-photo-cancle'),
        fromPhoto: this.dialogService.text('byod.dialogs.ph-discount-dialog.get-photo-select'),
        takePicture: this.dialogService.text('byod.dialogs.ph-discount-dialog.get-photo-picture'),
      });
    } catch (error) {
      const { message, errorMessage } = (error ?? {}) as { message?: string; errorMessage?: string };
      // A guest who closes the picker also ends up here, so only errors with the UNREADABLE text
      // are shown. The text may be in either property.
      if (`${message} ${errorMessage}`.includes(UNREADABLE)) this.tellFailure();
    }
  }

  /** As a data URL. */
  private async readPhoto({ path, webPath, format }: IdPhoto): Promise<string | null | void> {
    const location = inShell() ? path : webPath;
    if (!location) return;
    // In the phone app only pdf is refused, since readFile takes the format along. In the browser
    // tiff and heic are refused too, jpeg is used as it is and other formats are converted.
    if ((inShell() ? ['pdf'] : ['pdf', 'tiff', 'heic']).includes(format)) {
      this.dialogService.showAlert(
        'byod.dialogs.ph-discount-dialog.invalid-file-type',
        'byod.dialogs.ph-discount-dialog.upload-image-type',
      );
      return;
    }
    if (inShell()) return this.photoService.readFile(location, format);
    if (format === 'jpeg') return location;
    // A null result means the conversion failed; tellFailure shows the message and returns
    // undefined, which ends the chain.
    return (await this.photoService.convertToJpg(location, 1)) ?? this.tellFailure();
  }

  private async fitLimit(url: string): Promise<Blob | void> {
    const megabytes = this.photoSizeLimit;
    let blob = this.photoService.dataURLtoFile(url);
    if (blob.size > megabytes * MEGABYTE)
      blob = (await this.photoService.compressAccurately(blob, url, megabytes * 1024 * 0.95, 0.5)) ?? blob;
    if (blob.size <= megabytes * MEGABYTE) return blob;
    this.dialogService.showAlert(
      'byod.dialogs.ph-discount-dialog.file-exceeds-maximum-size',
      `${this.dialogService.text('byod.dialogs.ph-discount-dialog.upload-file-nomore-than')} ${megabytes} MB`,
      null,
      false,
      false,
      { panelClass: 'file-exceeds-maximum' },
    );
  }

  private upload(card: Card, blob: Blob): void {
    // Has to come first: it stops the counter of an earlier upload of this card, whose late events
    // are then ignored.
    this.settle(card, 'uploading');
    card.patchValue({ progress: 1 });
    const counter = interval(1000)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((tick) => card.patchValue({ seconds: tick + 2 }));
    this.counters.set(card, counter);
    const file = new File([blob], 'id-photo', { type: blob.type });
    this.dataService
      .postFile('/api/v1/identify/image.json', file, { brandId: this.context.brandId })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (event) => {
          // A closed counter means that the upload was cancelled, removed or replaced, so its
          // answer must not reach the card.
          if (!counter.closed) this.follow(card, event);
        },
        error: (error: { status?: number }) => {
          if (!counter.closed) this.removeUploaded(card);
          if (error.status === 504) this.dialogService.showAlert('', 'global.network-error');
          else this.dialogService.showError(error);
        },
      });
  }

  private follow(card: Card, event: HttpEvent<unknown>): void {
    // The last two percent are the backend's work.
    if (event.type === HttpEventType.UploadProgress && event.total)
      card.patchValue({ progress: Math.round((98 * event.loaded) / event.total) });
    if (event.type !== HttpEventType.Response) return;
    const imageId = (event.body as { data?: { imageId?: number | string } } | null)?.data?.imageId;
    if (imageId) {
      // settle empties imageId, so the new id has to be written after it.
      this.settle(card, 'uploaded');
      card.patchValue({ imageId, progress: 100 });
    } else {
      this.removeUploaded(card);
      this.tellFailure();
    }
  }

  /**
   * Emptying imageId makes the required check fail again, so a card whose photo was cancelled or
   * removed cannot be confirmed until another is uploaded.
   */
  private settle(card: Card, uploadStatus: UploadStatus): void {
    this.counters.get(card)?.unsubscribe();
    this.counters.delete(card);
    card.patchValue({ uploadStatus, imageId: '', seconds: 1 });
  }

  private tellFailure(): void {
    this.dialogService.showAlert(
      'byod.dialogs.ph-discount-dialog.invalid-image',
      'byod.dialogs.ph-discount-dialog.error-loading-image',
    );
  }
}
