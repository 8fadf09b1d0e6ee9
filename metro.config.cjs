const { copyFileSync, readdirSync } = require('node:fs');
const { request } = require('node:http');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// Browsers load it beside the page, and take no script whose name ends in ".mjs".
copyFileSync(
  join(__dirname, 'node_modules/maplibre-gl/dist/maplibre-gl-worker.mjs'),
  join(__dirname, 'public/map-worker.js'),
);

// In development the page comes from the bundler and its data from the sandbox beside it.
const sandboxPort = Number(process.env.PORT ?? 4310);
const sandboxPath = /^\/(api|admin|sandbox|ArcGIS)\//;

config.server.enhanceMiddleware = (bundler) => (incoming, outgoing, next) => {
  if (!sandboxPath.test(incoming.url)) return bundler(incoming, outgoing, next);
  const { method, url: path, headers } = incoming;
  const proxied = request({ port: sandboxPort, method, path, headers }, (answer) => {
    outgoing.writeHead(answer.statusCode, answer.headers);
    answer.pipe(outgoing);
  });
  proxied.on('error', () => {
    outgoing.writeHead(502).end('The sandbox does not answer');
  });
  incoming.pipe(proxied);
};

// The bench builds the app without a screen, to see what that adds to the others.
const without = process.env.BUILD_WITHOUT;

// Compiled components draw their texts again when the language changes: the file says how.
const memoCache = join(__dirname, 'src/locale/memoCache.ts');

// Browsers would fetch these before the first screen for lists that move and the navigation's own
// headers and tab buttons, which the app never draws.
const neverDrawn = /^color$|\/Animated(FlatList|SectionList)$/;

config.resolver.resolveRequest = (context, name, platform) => {
  if (without && name === without) return { type: 'empty' };
  if (platform === 'web' && neverDrawn.test(name)) return { type: 'empty' };
  return name === 'react/compiler-runtime' && context.originModulePath !== memoCache
    ? { type: 'sourceFile', filePath: memoCache }
    : context.resolveRequest(context, name, platform);
};

// The app's texts are read as UTF-8 everywhere: escaped, those in Persian and Arabic are twice as long.
config.transformer.minifierConfig.output.ascii_only = false;

/**
 * Modules run when they are first used, not all at the start. For that each use of an import looks it up,
 * and phones take half as long again where it is used for each of a ride's samples: in these folders
 * imports are looked up once.
 */
const overSamples = [
  'workout-model',
  'workout/analysis',
  'workout/comparison',
  'notifications/chart',
];
const blockList = Object.fromEntries(
  overSamples.flatMap((folder) =>
    readdirSync(join(__dirname, 'src', folder), { recursive: true })
      .filter((file) => file.endsWith('.ts'))
      .map((file) => [join(__dirname, 'src', folder, file), true]),
  ),
);

const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (entries, bundle, ...more) => {
  // The app would end as it starts.
  const isForUsers = bundle.platform !== 'web' && !bundle.dev;
  if (isForUsers && !/^https:\/\/[^/]/.test(process.env.EXPO_PUBLIC_BASE_HOST ?? '')) {
    throw new Error(
      'Set EXPO_PUBLIC_BASE_HOST to the address of your server, such as https://example.com: see .env.example',
    );
  }
  const options = await getTransformOptions(entries, bundle, ...more);
  return { ...options, transform: { ...options.transform, inlineRequires: { blockList } } };
};

module.exports = config;
