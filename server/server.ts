import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { routes } from './api/routes';
import { ApiError, compileRoutes, findRoute, readBody, Reply } from './http';
import { passOn } from './pass-on';
import { sendPicture } from './pictures';
import { sendJson, sendReply } from './send';
import { Site } from './site';

const api = compileRoutes(routes);

async function answerApi(request: IncomingMessage, response: ServerResponse, url: URL): Promise<void> {
  const method = request.method ?? 'GET';
  try {
    const { handler, params } = findRoute(api, method, url.pathname);
    const body = await readBody(request);
    const { pathname: path, searchParams: query } = url;
    const answer = await handler({ method, path, params, query, body, headers: request.headers });
    if (answer instanceof Reply) sendReply(response, answer);
    else await sendJson(request, response, 200, answer);
  } catch (error) {
    if (!(error instanceof ApiError)) throw error;
    const { status, message, summary, errorCode } = error;
    await sendJson(request, response, status, { message, summary, errorCode });
  }
}

interface ServerOptions {
  /** Answers in place of the demo. */
  backend?: string;
  /** When the port is busy, any free one is taken. */
  mayGiveWay?: boolean;
}

async function answer(
  site: Site,
  request: IncomingMessage,
  response: ServerResponse,
  backend?: URL,
): Promise<void> {
  const url = new URL(`http://localhost${request.url ?? '/'}`);
  // Without this page "/scan" is an address of the app.
  const isHistory = url.pathname === '/scan' && url.searchParams.get('page') === 'brand-summary';
  const isApi = isHistory || /^\/(api|p)\//.test(url.pathname);
  if (backend && (isApi || url.pathname.startsWith('/pictures/'))) return passOn(request, response, backend);
  if (isApi) return answerApi(request, response, url);
  if (url.pathname.startsWith('/pictures/')) return sendPicture(response, url.pathname);
  return site.answer(request, response, url);
}

/** Serves the API and the app built in `appFolder`. */
export function startServer(
  appFolder: string,
  port: number,
  { backend, mayGiveWay }: ServerOptions = {},
): Promise<number> {
  const site = new Site(appFolder, !backend);
  const otherBackend = backend ? new URL(backend) : undefined;
  const server = createServer((request, response) => {
    answer(site, request, response, otherBackend).catch((error: unknown) => {
      console.error(request.method, request.url, error);
      if (response.headersSent) response.destroy();
      else response.writeHead(500, { 'content-type': 'application/json' }).end('{"message":"Server error"}');
    });
  });
  return new Promise((done, fail) => {
    server.on('error', (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE' && mayGiveWay) server.listen(0, '127.0.0.1');
      else fail(error);
    });
    server.on('listening', () => {
      done((server.address() as AddressInfo).port);
      site.prepare().catch((error: unknown) => console.error(error));
    });
    server.listen(port, '127.0.0.1');
  });
}
