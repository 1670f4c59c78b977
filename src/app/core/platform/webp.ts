import { pageGlobal } from '../../model/page-global';
import { LocalStorageHelper } from '../storage/local-storage-helper';

const KEY = 'webpSupport';
/** A picture of one pixel. */
const SAMPLE = 'data:image/webp;base64,UklGRiQAAABXRUJQVlA4IBgAAAAwAQCdASoBAAEAAwA0JaQAA3AA/vuUAAA=';

/** Notes whether the browser shows WebP; it is asked once on each device. */
export async function probeWebp(): Promise<void> {
  const page = pageGlobal();
  const known = LocalStorageHelper.getLocal<boolean>(KEY);
  page.webp = known ?? false;
  if (known !== null) return;
  const sample = new Image();
  sample.src = SAMPLE;
  page.webp = !!(await sample.decode?.().then(
    () => true,
    () => false,
  ));
  LocalStorageHelper.setLocal(KEY, page.webp);
}
