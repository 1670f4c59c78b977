import { readdir, readFile, stat } from 'node:fs/promises';
import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from 'node:http';
import { extname, join, resolve, sep } from 'node:path';
import { BRAND_ID } from './data/brands';
import { Reply } from './http';
import { pageScripts, signInRedirect } from './page';
import { compress, encodingFor, sendReply, type Encoding } from './send';

/** The framework writes style elements, and the code scanner is a WebAssembly module; banks show their pages in frames. All else comes from this server. */
export const POLICY =
  "default-src 'self'; script-src 'self' 'wasm-unsafe-eval'; style-src 'self' 'unsafe-inline'; img-src 'self' data:; " +
  "frame-src 'self' https:; manifest-src 'self' blob:; object-src 'none'; base-uri 'self'; frame-ancestors 'self'";

/** The page in which a bank's HTML runs has no origin, however it is opened. */
const SECURE_FRAME_POLICY = "sandbox allow-scripts allow-forms; frame-ancestors 'self'";

const TYPES: Partial<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.ico': 'image/x-icon',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.webm': 'video/webm',
  '.woff2': 'font/woff2',
};
const COMPRESSIBLE = /^(text|application\/(json|manifest|wasm)|image\/svg)/;
/** The best compression of a whole build takes longer than most test runs. */
const QUICK = !!process.env['QUICK_COMPRESSION'];
/** Brand 40 borrows no full pictures: it shows the home's buttons without them. */
const BRAND_PICTURES = /^(\/assets\/(?:images|icons)\/)(?!40\/.*-full\.png)\d+\//;
const HASHED = /-[A-Z0-9]{8}\.\w+$/;

/** Serves the built app: files as they are, and the app's page for every other address. */
export class Site {
  private readonly bodies = new Map<string, Promise<Buffer>>();

  constructor(
    private readonly root: string,
    /** Another backend gets the pages as they were built. */
    private readonly isDemo: boolean,
  ) {}

  /** Compresses the scripts and styles of the build one by one, so that no guest waits for it. */
  async prepare(): Promise<void> {
    if (QUICK) return;
    for (const name of await readdir(this.root).catch(() => [])) {
      if (!HASHED.test(name) || !COMPRESSIBLE.test(TYPES[extname(name)] ?? '')) continue;
      const file = resolve(this.root, name);
      await this.body(file, (await stat(file)).mtimeMs, 'br');
    }
  }

  async answer(request: IncomingMessage, response: ServerResponse, url: URL): Promise<void> {
    let path: string;
    try {
      path = decodeURIComponent(url.pathname);
    } catch {
      path = '';
    }
    // A brand of the demo without a picture of its own shows Forkly's.
    const lent = this.isDemo ? path.replace(BRAND_PICTURES, `$1${BRAND_ID}/`) : path;
    const found = (await this.find(path)) ?? (await this.find(lent));
    if (found) return this.sendFile(request, response, found.file, found.changed);
    if (TYPES[extname(path)]) {
      // A brand may do without any of its pictures, which is no error on the console.
      const isLeftOut = !this.isDemo && BRAND_PICTURES.test(path);
      response
        .writeHead(isLeftOut ? 204 : 404, { 'content-type': 'text/plain' })
        .end(isLeftOut ? '' : 'Not found');
      return;
    }
    const redirect = this.isDemo && signInRedirect(url);
    if (redirect) sendReply(response, Reply.redirect(redirect));
    else await this.sendPage(request, response, resolve(this.root, 'index.html'), url);
  }

  private async find(path: string): Promise<{ file: string; changed: number } | undefined> {
    const root = resolve(this.root);
    const file = resolve(join(root, path));
    if (path.includes('\0') || !file.startsWith(root + sep) || file.endsWith(`${sep}index.html`))
      return undefined;
    const info = await stat(file).catch(() => undefined);
    return info?.isFile() ? { file, changed: info.mtimeMs } : undefined;
  }

  private async sendFile(
    request: IncomingMessage,
    response: ServerResponse,
    file: string,
    changed: number,
  ): Promise<void> {
    const type = TYPES[extname(file)] ?? 'application/octet-stream';
    const encoding = COMPRESSIBLE.test(type) ? encodingFor(request) : undefined;
    const tag = `"${changed.toString(36)}${encoding ?? ''}"`;
    const headers: OutgoingHttpHeaders = {
      'content-type': type,
      'cache-control': HASHED.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache',
      etag: tag,
      vary: 'accept-encoding',
    };
    if (file.endsWith(`${sep}secure-frame.html`)) headers['content-security-policy'] = SECURE_FRAME_POLICY;
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304, headers).end();
      return;
    }
    const body = await this.body(file, changed, encoding);
    if (encoding) headers['content-encoding'] = encoding;
    response.writeHead(200, { ...headers, 'content-length': body.length }).end(body);
  }

  /** Each file is read and compressed once. */
  private body(file: string, changed: number, encoding: Encoding): Promise<Buffer> {
    const key = `${file}|${changed}|${encoding ?? ''}`;
    const known = this.bodies.get(key);
    if (known) return known;
    const quality = QUICK ? 1 : HASHED.test(file) ? 11 : 9;
    const body = readFile(file).then((plain) => compress(plain, encoding, quality));
    this.bodies.set(key, body);
    body.catch(() => this.bodies.delete(key));
    return body;
  }

  private async sendPage(
    request: IncomingMessage,
    response: ServerResponse,
    file: string,
    url: URL,
  ): Promise<void> {
    let page = await readFile(file, 'utf8').catch(() => undefined);
    if (page === undefined) {
      response
        .writeHead(503, { 'content-type': 'text/plain' })
        .end('The app is not built yet: run "npm run build".');
      return;
    }
    if (this.isDemo) page = page.replace('<head>', () => `<head>${pageScripts(url)}`);
    const encoding = encodingFor(request);
    const body = await compress(Buffer.from(page), encoding, 4);
    const headers: OutgoingHttpHeaders = {
      'content-type': TYPES['.html'],
      'content-length': body.length,
      'content-security-policy': POLICY,
      'cache-control': 'no-cache',
      vary: 'accept-encoding',
    };
    if (encoding) headers['content-encoding'] = encoding;
    response.writeHead(200, headers).end(body);
  }
}
