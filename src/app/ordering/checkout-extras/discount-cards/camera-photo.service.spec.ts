import { TestBed } from '@angular/core/testing';
import { CameraPhotoService } from './camera-photo.service';

describe('compressing a photo of 300 kB to 100 kB', () => {
  /** `kbAt` is the size of an export by its quality. */
  async function compress(kbAt: (quality: number) => number | null, kb = 300) {
    const service = TestBed.inject(CameraPhotoService);
    const exports = vi.spyOn(service, 'compressorImage').mockImplementation(async (_, quality) => {
      const size = kbAt(quality);
      return size ? `data:image/jpeg;base64,${btoa('x'.repeat(size * 1024))}` : null;
    });
    const blob = await service.compressAccurately(new Blob(['x'.repeat(kb * 1024)]), 'photo', 100);
    return { kb: blob && blob.size / 1024, qualities: exports.mock.calls.map(([, quality]) => quality) };
  }

  it('halves its steps until an export is within 5 %', async () => {
    expect(await compress((quality) => quality * 256)).toEqual({ kb: 96, qualities: [0.5, 0.25, 0.375] });
  });

  it.each<[string, (quality: number) => number | null, number | null, number]>([
    ['takes the nearer, smaller export', (quality) => (quality < 0.5 ? 90 : 200), 90, 7],
    ['takes the nearer, larger export', (quality) => (quality < 0.5 ? 20 : 110), 110, 7],
    ['keeps the photo when every export is larger', () => 400, 300, 7],
    ['gives nothing when an export fails', () => null, null, 1],
  ])('%s', async (_, kbAt, kb, passes) => {
    const result = await compress(kbAt);
    expect([result.kb, result.qualities.length]).toEqual([kb, passes]);
  });

  it('leaves a smaller photo alone', async () => {
    expect(await compress(() => 10, 99)).toEqual({ kb: 99, qualities: [] });
  });
});
