/*
 * Starts the demo server with settings from the environment and logs its port.
 */
import { startServer } from './server';

const port = await startServer(
  process.env['APP_DIR'] ?? 'dist/app/browser',
  Number(process.env['PORT'] ?? 4400),
  { backend: process.env['BACKEND'] },
);
console.log(`The demo backend answers at http://localhost:${port}`);
