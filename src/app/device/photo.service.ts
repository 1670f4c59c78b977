import { Injectable } from '@angular/core';
import { inShell } from '../core/platform/shell';

/** Texts of the question whether to take a photo or to choose one. */
export interface PhotoTexts {
  header?: string;
  cancel?: string;
  fromPhoto?: string;
  takePicture?: string;
}

export interface PhotoRecord {
  /** The picture as a data URL. */
  dataUrl?: string;
  format?: string;
}

/** Photos from the phone. A browser gives none. */
@Injectable({ providedIn: 'root' })
export class PhotoService {
  isAvailable(): boolean {
    return inShell();
  }

  /** Fails when the guest gives none. */
  async getPhoto({ header, cancel, fromPhoto, takePicture }: PhotoTexts = {}): Promise<PhotoRecord> {
    if (!this.isAvailable()) return {};
    const { Camera, CameraResultType } = await import('@capacitor/camera');
    return Camera.getPhoto({
      resultType: CameraResultType.DataUrl,
      promptLabelHeader: header,
      promptLabelCancel: cancel,
      promptLabelPhoto: fromPhoto,
      promptLabelPicture: takePicture,
    });
  }
}
