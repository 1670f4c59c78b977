import { inject, Injectable } from '@angular/core';
import { LateCode } from '../../../core/platform/late-code';
import { inShell } from '../../../core/platform/shell';
import type { PhotoTexts } from '../../../device/photo.service';
import { type IdPhoto, pickPhoto } from './photo-picker';

const PASSES = 7;
/** How near to its target a compressed photo has to come. */
const ACCURACY = 0.95;

/** Gets a photo from the guest and makes a JPEG of a given size of it. */
@Injectable({ providedIn: 'root' })
export class CameraPhotoService {
  private readonly lateCode = inject(LateCode);

  isAvailable(): boolean {
    return true;
  }

  /** Fails when the guest gives none. */
  async getPhoto({ header, cancel, fromPhoto, takePicture }: PhotoTexts = {}): Promise<IdPhoto> {
    if (!inShell()) return pickPhoto();
    const { Camera, CameraResultType } = await this.orTell(import('@capacitor/camera'));
    return Camera.getPhoto({
      allowEditing: false,
      resultType: CameraResultType.Uri,
      promptLabelHeader: header ?? 'Photo',
      promptLabelCancel: cancel ?? 'Cancel',
      promptLabelPhoto: fromPhoto ?? 'From Photos',
      promptLabelPicture: takePicture ?? 'Take Picture',
    });
  }

  /** A file of the phone as a data URL; null when it can't be read. */
  async readFile(path: string, format: string): Promise<string | null> {
    try {
      const { Filesystem } = await this.orTell(import('@capacitor/filesystem'));
      const { data } = await Filesystem.readFile({ path });
      if (!data || typeof data !== 'string') return null;
      return data.includes('base64,') ? data : `data:image/${format};base64,${data}`;
    } catch (error) {
      console.warn('The photo is not readable', error);
      return null;
    }
  }

  /** The picture at its own size as a data URL; null when it can't be drawn. */
  async convertToJpg(url: string, quality: number): Promise<string | null> {
    try {
      const image = Object.assign(new Image(), { src: url });
      await image.decode();
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width: image.naturalWidth, height: image.naturalHeight });
      const pen = canvas.getContext('2d')!;
      // What is transparent would turn black, and dark writing with it.
      pen.fillStyle = 'white';
      pen.fillRect(0, 0, canvas.width, canvas.height);
      pen.drawImage(image, 0, 0);
      const jpeg = canvas.toDataURL('image/jpeg', quality);
      return jpeg.includes('data:image/') ? jpeg : null;
    } catch {
      return null;
    }
  }

  compressorImage(url: string, quality: number): Promise<string | null> {
    return this.convertToJpg(url, quality);
  }

  /** Searches for the quality at which the picture has about `targetKb`. It is never scaled, and never comes back larger. */
  async compressAccurately(blob: Blob, url: string, targetKb: number, quality = 0.5): Promise<Blob | null> {
    if (!(blob instanceof Blob))
      throw new Error('compressAccurately(): First arg must be a Blob object or a File object.');
    const goal = Number(targetKb) * 1024;
    if (Number.isNaN(goal) || goal > blob.size) return blob;
    const jpeg = await this.searchQuality(url, goal, quality || 0.5);
    if (!jpeg) return null;
    const compressed = this.dataURLtoFile(jpeg, 'image/jpeg');
    return compressed.size > blob.size ? blob : compressed;
  }

  dataURLtoFile(dataUrl: string, type?: string): Blob {
    const [header, content] = dataUrl.split(',');
    const text = atob(content);
    const bytes = new Uint8Array(text.length);
    for (let at = 0; at < text.length; at++) bytes[at] = text.charCodeAt(at);
    return new Blob([bytes], { type: this.checkImageType(type) ? type : /:(.*?);/.exec(header)?.[1] });
  }

  checkImageType(type: string | undefined): boolean {
    return type === 'image/png' || type === 'image/jpeg';
  }

  private async searchQuality(url: string, goal: number, quality: number): Promise<string | null> {
    // Four letters of a data URL hold three bytes.
    const excessOf = (jpeg: string) => jpeg.length * 0.75 - goal;
    let tooSmall: string | undefined;
    let tooLarge: string | undefined;
    for (let pass = 1; ; pass++) {
      const jpeg = await this.compressorImage(url, quality);
      if (!jpeg || Math.abs(excessOf(jpeg)) <= goal * (1 - ACCURACY)) return jpeg;
      if (pass === PASSES)
        return [tooSmall, tooLarge].reduce<string>(
          (best, other) => (other && Math.abs(excessOf(other)) < Math.abs(excessOf(best)) ? other : best),
          jpeg,
        );
      if (excessOf(jpeg) > 0) tooLarge = jpeg;
      else tooSmall = jpeg;
      quality -= Math.sign(excessOf(jpeg)) * 0.5 ** (pass + 1);
    }
  }

  /** The callers take a failure for "no photo" and say nothing. */
  private orTell<T>(code: Promise<T>): Promise<T> {
    code.catch(() => this.lateCode.tell());
    return code;
  }
}
