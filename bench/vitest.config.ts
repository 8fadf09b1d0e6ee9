/*
 * Takes over the base test settings but runs only the benchmarks, with the React compiler as the
 * sole plugin given here.
 */
import { fileURLToPath } from 'node:url';
import { transformAsync } from '@babel/core';
import { defineConfig, type Plugin } from 'vitest/config';
import base from '../vitest.config.ts';

const src = fileURLToPath(new URL('../src/', import.meta.url));
const memoCache = `${src}locale/memoCache.ts`;

/** Compiled as in the app, where a screen draws again only what has changed. */
const reactCompiler: Plugin = {
  name: 'react-compiler',
  enforce: 'pre',
  async transform(code, file) {
    // Null leaves a file as it is. The cache module is left out because compiled code is pointed
    // at it below, and it could end up importing itself.
    if (!file.startsWith(src) || !/\.tsx?$/.test(file) || file === memoCache) return null;
    const compiled = await transformAsync(code, {
      filename: file,
      configFile: false,
      parserOpts: { plugins: ['typescript', 'jsx'] },
      plugins: ['react-compiler'],
    });
    return compiled?.code?.replace('"react/compiler-runtime"', '"#/locale/memoCache"');
  },
};

export default defineConfig({
  ...base,
  plugins: [reactCompiler],
  test: { ...base.test, include: ['bench/run.test.ts'], reporters: ['dot'] },
});
