import { request as plainRequest, type IncomingMessage, type ServerResponse } from 'node:http';
import { request as safeRequest } from 'node:https';

/** Sends a request on to the backend that takes the place of the demo, and its answer back. */
export function passOn(request: IncomingMessage, response: ServerResponse, backend: URL): void {
  const send = backend.protocol === 'https:' ? safeRequest : plainRequest;
  const { method, headers, url: path } = request;
  const forward = send(backend, { method, path, headers: { ...headers, host: backend.host } }, (answer) => {
    response.writeHead(answer.statusCode ?? 502, answer.headers);
    answer.pipe(response);
  });
  forward.on('error', (error) => {
    console.error(method, path, `No answer from ${backend.origin}:`, error.message || error);
    if (response.headersSent) response.destroy();
    else response.writeHead(502).end();
  });
  response.on('close', () => forward.destroy());
  request.pipe(forward);
}
