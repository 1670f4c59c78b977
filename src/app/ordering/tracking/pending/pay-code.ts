import type { QrCodeGenerateOptions } from 'uqr';
import { drawQrCode } from '../../../ui/widgets/qr/qr-picture';

/** How many bytes the versions from 3 on hold at level Q. */
const capacities = [32, 46, 60, 74, 86, 108, 130, 151, 177, 203, 241, 258, 292];
/** Of the code's width. What the logo covers must stay well below what level M can lose. */
const LOGO_SHARE = 0.18;
/** Sharp on dense screens, and in a screen capture that a banking app reads. */
const PIXELS = 660;

export function payCodeVersion({ length }: string): number {
  const at = capacities.findIndex((capacity) => length <= capacity);
  return at < 0 ? 40 : at + 3;
}

/** A logo that has not loaded is left out: the code works without it. */
export function drawPayCode(
  canvas: HTMLCanvasElement,
  text: string,
  logo: HTMLImageElement | undefined,
  options?: QrCodeGenerateOptions,
): void {
  const code = drawQrCode(text, PIXELS, options);
  const side = (canvas.width = canvas.height = code.width);
  const pen = canvas.getContext('2d');
  if (!pen) return;
  pen.drawImage(code, 0, 0);
  if (!logo?.complete || !logo.naturalWidth) return;

  const scale = (side * LOGO_SHARE) / Math.max(logo.naturalWidth, logo.naturalHeight);
  const [width, height] = [logo.naturalWidth * scale, logo.naturalHeight * scale];
  const [left, top, rim] = [(side - width) / 2, (side - height) / 2, side / 100];
  pen.fillStyle = '#fff';
  pen.fillRect(left - rim, top - rim, width + 2 * rim, height + 2 * rim);
  pen.drawImage(logo, left, top, width, height);
}
