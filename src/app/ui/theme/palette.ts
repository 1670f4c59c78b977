/** Red, green and blue, 0 to 255 each. */
export type Rgb = readonly [number, number, number];

const white: Rgb = [255, 255, 255];

/** The ten shades of one colour, from nearly white (50) to dark (900); 500 is the colour itself. */
export function shades(color: Rgb): Record<number, Rgb> {
  const dark = color.map((channel) => Math.floor((channel * channel) / 255)) as unknown as Rgb;
  return {
    50: mix(white, color, 12),
    100: mix(white, color, 30),
    200: mix(white, color, 50),
    300: mix(white, color, 70),
    400: mix(white, color, 85),
    500: color,
    600: mix(dark, color, 87),
    700: mix(dark, color, 70),
    800: mix(dark, color, 54),
    900: mix(dark, color, 25),
  };
}

/** Whether white text stands on the colour; black does on lighter ones. */
export function takesLightText([red, green, blue]: Rgb): boolean {
  return (299 * red + 587 * green + 114 * blue) / 1000 < 155;
}

/** Reads any colour that the browser knows; nothing for a text that is no colour. */
export function parseColor(text: string): Rgb | undefined {
  const hex = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(text.trim());
  if (hex) return hex.slice(1).map((digits) => parseInt(digits, 16)) as unknown as Rgb;

  const probe = document.createElement('i');
  probe.style.color = text;
  if (!probe.style.color) return undefined;
  document.body.append(probe);
  const channels = /^rgba?\((\d+), (\d+), (\d+)/.exec(getComputedStyle(probe).color);
  probe.remove();
  return channels ? (channels.slice(1).map(Number) as unknown as Rgb) : undefined;
}

function mix(from: Rgb, to: Rgb, percent: number): Rgb {
  return from.map((channel, at) =>
    Math.round(channel + ((to[at] - channel) * percent) / 100),
  ) as unknown as Rgb;
}
