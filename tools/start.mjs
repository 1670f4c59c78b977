// Builds the app and serves it together with the demo backend.
import { startServer } from '../server/server.ts';
import { buildApp } from './build.mjs';

const pages = await buildApp('dist/app');
if (!pages) process.exit(1);

const port = await startServer(pages, Number(process.env.PORT ?? 4400), !process.env.PORT);
const address = `http://localhost:${port}`;
console.log(`
Forkly Kitchen is open:  ${address}

  Takeaway               ${address}/order/store/101/mode/takeaway
  At table A3            ${address}/order/store/101/mode/byod?spot=A3
  As a signed-in member  ${address}/order/store/101/mode/takeaway?sessionToken=demo
  A food court           ${address}/order/store/201/mode/takeaway?courtId=50

Stop with Ctrl+C.`);
