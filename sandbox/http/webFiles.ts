/*
 * Gives a handler that answers GET and HEAD from a folder and leaves other methods, and files it
 * cannot find, to the next handler. `send` gives null for what is not a file, which lets the
 * handler fall back to the page. Bytes stay in memory per path and encoding, and are read and
 * compressed again when the file's modification time changes.
 */
import { readFile, stat } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Context, MiddlewareHandler } from 'hono';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.wasm': 'application/wasm',
};

const compressible = /^(text\/|application\/|image\/svg|font\/(ttf|otf))/;
/**
 * Sixteen or more hex digits between a dot or hyphen and a dot, as in `app-0123456789abcdef.js`; a
 * name with a shorter hash is sent as `no-cache`.
 */
const hashedName = /[.-][0-9a-f]{16,}\./;

const encoders = {
  br: (bytes: Buffer) =>
    promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
};

type Encoding = keyof typeof encoders;

function encodingFor(c: Context, type: string): Encoding | null {
  if (!compressible.test(type)) return null;
  const accepted = c.req.header('accept-encoding') ?? '';
  if (/\bbr\b/.test(accepted)) return 'br';
  return /\bgzip\b/.test(accepted) ? 'gzip' : null;
}

/** Serves a web build: names that carry a hash for a year, any address of the app as its page. */
export function webFiles(root: string): MiddlewareHandler {
  const packed = new Map<string, { savedAt: number; bytes: Promise<Buffer> }>();

  async function send(c: Context, path: string): Promise<Response | null> {
    const found = await stat(path).catch(() => null);
    if (!found?.isFile()) return null;
    const type = TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream';
    const encoding = encodingFor(c, type);
    const key = `${path} ${encoding}`;
    let kept = packed.get(key);
    if (kept?.savedAt !== found.mtimeMs) {
      // The promise is stored, not its result, so that requests arriving during compression share
      // the one run.
      const bytes = readFile(path).then((raw) => (encoding ? encoders[encoding](raw) : raw));
      kept = { savedAt: found.mtimeMs, bytes };
      packed.set(key, kept);
    }
    const headers: Record<string, string> = {
      'Content-Type': type,
      'Cache-Control': hashedName.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
      Vary: 'Accept-Encoding',
    };
    if (encoding) headers['Content-Encoding'] = encoding;
    return new Response(new Uint8Array(await kept.bytes), { headers });
  }

  return async (c, next) => {
    if (c.req.method !== 'GET' && c.req.method !== 'HEAD') return next();
    let path: string;
    try {
      // A malformed escape such as `%zz` makes `decodeURIComponent` throw. The path begins with a
      // slash, so `normalize` folds `/../a.js` into `/a.js` before it is joined to `root`.
      path = normalize(decodeURIComponent(c.req.path));
    } catch {
      return next();
    }
    // A missing file is an error; any other address belongs to the app's own navigation.
    const page = extname(path) ? null : join(root, 'index.html');
    // `/plans/7` has no extension and gets the page; `/app.js`, if absent, goes on to `next`.
    const found = (await send(c, join(root, path))) ?? (page ? await send(c, page) : null);
    return found ?? next();
  };
}
