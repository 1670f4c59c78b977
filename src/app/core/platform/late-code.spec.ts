import { LateCode, isOutOfReach } from './late-code';
import { loadOnce } from './load-once';

const lineDown = new TypeError('Failed to fetch dynamically imported module: chunk.js');

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each<[string, (late: LateCode) => unknown]>([
  ['after a pause', () => vi.advanceTimersByTimeAsync(2000)],
  ['when the browser is online again', () => window.dispatchEvent(new Event('online'))],
  ['with the next tap', (late) => late.tryAgain()],
])('missing code is told, and comes %s', async (_, goOn) => {
  const late = new LateCode();
  const code = late.keepTrying(vi.fn().mockRejectedValueOnce(lineDown).mockResolvedValue('code'));
  await vi.advanceTimersByTimeAsync(0);
  expect(late.isMissing()).toBe(true);
  await goOn(late);
  expect(await code).toBe('code');
  expect(late.isMissing()).toBe(false);
});

it('a page in the place of a script that a release has dropped counts as missing code', () => {
  expect(isOutOfReach(new TypeError("'text/html' is not a valid JavaScript MIME type."))).toBe(true);
});

it('a bug in late code is thrown on, not blamed on the line', async () => {
  const late = new LateCode();
  await expect(late.keepTrying(() => Promise.reject(new Error('Oops')))).rejects.toThrow('Oops');
  expect(late.isMissing()).toBe(false);
});

it('a dismissed message stays away through further tries, but not through a new failure', async () => {
  const late = new LateCode();
  void late.keepTrying(() => Promise.reject(lineDown));
  await vi.advanceTimersByTimeAsync(0);
  late.dismiss();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(late.isMissing()).toBe(false);
  late.tell();
  expect(late.isMissing()).toBe(true);
});

it('a shared load forgets its failure and keeps its result', async () => {
  const download = vi.fn().mockRejectedValueOnce(lineDown).mockResolvedValue('code');
  const load = loadOnce(download);
  await expect(load()).rejects.toBe(lineDown);
  expect([await load(), await load()]).toEqual(['code', 'code']);
  expect(download).toHaveBeenCalledTimes(2);
});
