import type { LottiePlayer } from 'lottie-web';
import { loadOnce } from '../../core/platform/load-once';

/** The light player runs no expressions, which the content policy would refuse. */
export const playerFactory = async (): Promise<LottiePlayer> =>
  (await import('lottie-web/build/player/lottie_light')).default;

const files = new Map<string, () => Promise<object>>();

/** Each file is fetched once. */
export function loadAnimationFile(path: string): Promise<object> {
  const load = files.get(path) ?? loadOnce(() => fetchAnimation(path));
  files.set(path, load);
  return load();
}

async function fetchAnimation(path: string): Promise<object> {
  const response = await fetch(path);
  if (!response.ok) throw new Error(`${path} answers ${response.status}`);
  return (await response.json()) as object;
}
