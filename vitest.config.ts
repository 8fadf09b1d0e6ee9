import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const src = fileURLToPath(new URL('./src', import.meta.url));

export default defineConfig({
  resolve: {
    alias: [
      { find: /^#\//, replacement: `${src}/` },
      { find: /^react-native$/, replacement: 'react-native-web' },
      {
        find: /^@testing-library\/react$/,
        replacement: fileURLToPath(new URL('./scripts/testingLibrary.ts', import.meta.url)),
      },
      {
        find: '@react-native/assets-registry/registry',
        replacement: 'react-native-web/dist/modules/AssetRegistry',
      },
    ],
    mainFields: ['browser', 'module', 'main'],
    extensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'],
  },
  define: { __DEV__: 'true' },
  test: {
    environment: 'happy-dom',
    // A busy machine may take many times as long as others.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    include: ['{src,sandbox,scripts}/**/*.test.{ts,tsx}'],
    // Whoever waits for it sees how far it is; a log says what failed.
    reporters: [process.stdout.isTTY ? 'default' : 'minimal'],
    setupFiles: ['./scripts/testSetup.ts'],
    server: { deps: { inline: [/react-native/, /^expo/, /@expo/, /@react-navigation/] } },
    restoreMocks: true,
  },
});
