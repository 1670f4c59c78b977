import { type QrCodeGenerateOptions, encode } from 'uqr';

/** A QR code as a picture that can be saved or drawn on. It is at least `width` wide, in whole pixels for each square. */
export function drawQrCode(
  text: string,
  width: number,
  options: QrCodeGenerateOptions = {},
): HTMLCanvasElement {
  const { data, size } = encode(text, { ecc: 'M', border: 4, ...options });
  const square = Math.ceil(width / size);
  const canvas = Object.assign(document.createElement('canvas'), {
    width: size * square,
    height: size * square,
  });
  const pen = canvas.getContext('2d');
  if (!pen) return canvas;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.fillStyle = '#000';
  data.forEach((row, y) =>
    row.forEach((dark, x) => dark && pen.fillRect(x * square, y * square, square, square)),
  );
  return canvas;
}
