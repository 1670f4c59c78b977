import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill';

const BETWEEN_FRAMES = 500;
/** Codes are read in the middle of the picture only, as large as they are shown. */
const BOX = 250;

/** Shows the camera in the element and reads QR codes until the signal ends it. False: the guest refused the camera. */
export async function scanInPage(
  place: HTMLElement,
  signal: AbortSignal,
  found: (content: string) => void,
): Promise<boolean> {
  let stream: MediaStream;
  try {
    stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
  } catch (error) {
    console.log('No camera:', error);
    return false;
  }
  const video = Object.assign(document.createElement('video'), {
    srcObject: stream,
    muted: true,
    playsInline: true,
  });
  place.replaceChildren(video);
  try {
    await video.play();
    prepareZXingModule({ overrides: { locateFile: (file: string) => `assets/wasm/${file}` } });
    const detector = new BarcodeDetector({ formats: ['qr_code'] });
    while (!signal.aborted) {
      for (const { rawValue } of await detector.detect(middleOf(video))) found(rawValue);
      await new Promise((resolve) => setTimeout(resolve, BETWEEN_FRAMES));
    }
  } finally {
    for (const track of stream.getTracks()) track.stop();
    video.remove();
  }
  return true;
}

function middleOf(video: HTMLVideoElement): HTMLCanvasElement {
  const { videoWidth: width, videoHeight: height, clientWidth } = video;
  const side = Math.min(width, height, (BOX * width) / (clientWidth || BOX));
  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side });
  canvas
    .getContext('2d')
    ?.drawImage(video, (width - side) / 2, (height - side) / 2, side, side, 0, 0, side, side);
  return canvas;
}
