/*
 * Two tests that rely on their order: the first leaves a 60 ms timer and a running 20 ms interval
 * behind, the second settles for 100 ms and expects neither.
 */
import { settle } from './core';

describe('what a test has begun ends with it', () => {
  const late: string[] = [];

  it('leaves a timer, and an interval that has run before', async () => {
    setTimeout(() => late.push('timer'), 60);
    await new Promise<void>((resolve) => {
      setInterval(() => {
        late.push('interval');
        resolve();
      }, 20);
    });
    expect(late.splice(0)).toEqual(['interval']);
  });

  it('hears nothing of them', async () => {
    await settle(100);
    expect(late).toEqual([]);
  });
});
