// Builds the app and serves it together with the demo backend.
import { startServer } from '../server/server.ts';
import { buildApp } from './build.mjs';
import { printLinks } from './links.mjs';

const { pages } = await buildApp();
if (!pages) process.exit(1);

printLinks(await startServer(pages, Number(process.env.PORT ?? 4400), !process.env.PORT));
