/*
 * Tests the way of an ID photo from the tap to the card's controls, with the camera replaced by
 * mocks and the HTTP requests answered by hand. The helper start() builds a CardForm and an
 * IdPhotoUpload for one blank card and returns what the tests act on and look at.
 */
import { HttpEventType } from '@angular/common/http';
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { DialogService } from '../../../core/dialog/dialog.service';
import { CameraPhotoService } from './camera-photo.service';
import { CardForm } from './card-form';
import { IdPhotoUpload } from './id-photo-upload';

/**
 * The payload decodes to exactly this many bytes, which is the size the limit is compared with.
 */
const jpegOf = (bytes: number) => `data:image/jpeg;base64,${btoa('x'.repeat(bytes))}`;

describe('IdPhotoUpload', () => {
  function start(photo: object = { format: 'jpeg', webPath: jpegOf(1000) }) {
    // 0.01 MB is 10,485.76 bytes, so the usual photo of 1,000 bytes fits and one of 11,000 does
    // not.
    const SC_PWD = { isUseNewLogic: true, showUploadImage: true, maximumFileSize: 0.01 };
    enterStore([], { config: { SC_PWD } });
    const [form, upload] = TestBed.runInInjectionContext(
      () => [new CardForm(), new IdPhotoUpload()] as const,
    );
    const camera = TestBed.inject(CameraPhotoService);
    vi.spyOn(camera, 'getPhoto').mockImplementation(() =>
      'format' in photo ? Promise.resolve(photo as never) : Promise.reject(photo),
    );
    vi.spyOn(camera, 'convertToJpg').mockResolvedValue(null);
    const dialogs = TestBed.inject(DialogService);
    const alerts = vi.spyOn(dialogs, 'showAlert').mockReturnValue(undefined);
    const overlay = vi.spyOn(dialogs, 'superloading');
    const card = form.cards.at(0);
    const tap = async () => {
      // Both taps start before the first photo is ready, so the second must be ignored. match()
      // also removes the requests it returns, so a later tap yields only new ones.
      await Promise.all([upload.clickUploadValid(card), upload.clickUploadValid(card)]);
      return TestBed.inject(HttpTestingController).match(({ url }) => url.includes('identify/image.json'));
    };
    // Keeps the last part of each title's key; an alert with an empty title gives ''.
    const titles = () => alerts.mock.calls.map(([title]) => title.split('.').at(-1));
    return { upload, card, tap, titles, overlay };
  }

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('sends a photo once, and follows its progress to the answer', async () => {
    const { card, tap } = start();
    // The clock has to be replaced before the tap, because the upload starts its interval during
    // it.
    vi.useFakeTimers();
    const [request, second] = await tap();
    expect(second).toBeUndefined();
    expect((request.request.body as FormData).get('data')).toMatchObject({ size: 1000, type: 'image/jpeg' });
    expect(request.request.params.get('brandId')).toBe('2');
    request.event({ type: HttpEventType.UploadProgress, loaded: 500, total: 1000 });
    vi.advanceTimersByTime(2000);
    // Half of the bytes gives 98 * 500 / 1000 = 49. The counter starts at 1 and two ticks take it
    // to 3.
    expect(card.value).toMatchObject({ uploadStatus: 'uploading', progress: 49, seconds: 3 });
    request.flush({ data: { imageId: 7 } });
    vi.advanceTimersByTime(2000);
    // Two more seconds pass after the answer, and seconds staying at 1 shows that the counter has
    // stopped.
    expect(card.value).toMatchObject({ uploadStatus: 'uploaded', imageId: 7, progress: 100, seconds: 1 });
  });

  // In order: a cancelled choice and a photo without a webPath stay silent, while an unreadable
  // image, a heic file in the browser, a failed conversion and a file over the limit are each
  // explained.
  it.each([
    [{ message: 'User cancelled photos app' }, []],
    [{ errorMessage: 'Error loading image 3' }, ['invalid-image']],
    [{ format: 'jpeg' }, []],
    [{ format: 'heic', webPath: 'photo' }, ['invalid-file-type']],
    [{ format: 'png', webPath: 'broken' }, ['invalid-image']],
    [{ format: 'jpeg', webPath: jpegOf(11_000) }, ['file-exceeds-maximum-size']],
  ])('sends nothing, leaves no overlay and says why (case %#)', async (photo, told) => {
    const { card, tap, titles, overlay } = start(photo);
    expect(await tap()).toEqual([]);
    expect([titles(), card.value.uploadStatus, overlay.mock.lastCall]).toEqual([told, 'unUpload', [false]]);
  });

  it('reads the file in the phone app, whatever its picture format', async () => {
    const { tap } = start({ format: 'heic', path: 'file:///id.heic' });
    // With this global the code takes its path for the phone app, where path is used instead of
    // webPath and heic is allowed.
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true });
    const read = vi.spyOn(TestBed.inject(CameraPhotoService), 'readFile').mockResolvedValue(jpegOf(10));
    expect(await tap()).toHaveLength(1);
    expect(read).toHaveBeenCalledWith('file:///id.heic', 'heic');
  });

  // A 200 without an id is reported as an invalid image. A 504 shows the network message, whose
  // title is empty.
  it.each([
    [200, 'invalid-image'],
    [504, ''],
  ])('goes back to the prompt after a %i without an image id', async (status, title) => {
    const { card, tap, titles } = start();
    (await tap())[0].flush({ data: {} }, { status, statusText: 'Whatever' });
    expect([titles(), card.value.uploadStatus, card.value.imageId]).toEqual([[title], 'unUpload', '']);
  });

  it('lets no cancelled upload write to the card', async () => {
    const { upload, card, tap } = start();
    const [first] = await tap();
    upload.cancelUpload(card);
    const [second] = await tap();
    upload.cancelUpload(card);
    const [third] = await tap();
    // The answers of both cancelled requests arrive while the third is under way. Neither the id 1
    // nor the late error may change the card.
    first.flush({ data: { imageId: 1 } });
    second.flush('', { status: 504, statusText: 'Late' });
    expect(card.value).toMatchObject({ uploadStatus: 'uploading', imageId: '' });
    third.flush({ data: { imageId: 3 } });
    expect(card.value.imageId).toBe(3);
  });
});
