// @vitest-environment node
import { createRequire } from 'node:module';
import { expect, test, vi } from 'vitest';

/**
 * The config is loaded once for all cases, so it has to read the server's address at each call.
 */
const { transformer } = createRequire(import.meta.url)('../metro.config.cjs');

// Only phone bundles outside development need an address, and it must be https with a host: the
// bare scheme is refused like a missing one.
test.each([
  ['android', false, undefined, false],
  // What .env.example begins with.
  ['ios', false, 'https://', false],
  ['android', false, 'http://example.com', false],
  ['android', false, 'https://example.com', true],
  ['android', true, undefined, true],
  ['web', false, undefined, true],
])(
  'a bundle for %s, in development %s, of the server %s is built: %s',
  async (platform, dev, host, built) => {
    vi.stubEnv('EXPO_PUBLIC_BASE_HOST', host);
    const options = transformer.getTransformOptions([], { platform, dev }, async () => []);
    if (built) await expect(options).resolves.toHaveProperty('transform');
    else await expect(options).rejects.toThrow('EXPO_PUBLIC_BASE_HOST');
  },
);
