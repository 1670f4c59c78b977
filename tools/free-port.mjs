import { createServer } from 'node:net';

/**
 * The usual port, or any free one when it is busy, so that several checkouts run side by side.
 * @param {number} [usual]
 * @returns {Promise<number>}
 */
export function freePort(usual = 0) {
  return new Promise((done, fail) => {
    const probe = createServer();
    probe.on('error', () => (usual ? done(freePort()) : fail(new Error('No free port'))));
    probe.listen(usual, '127.0.0.1', () => {
      const { port } = /** @type {import('node:net').AddressInfo} */ (probe.address());
      probe.close(() => done(port));
    });
  });
}
