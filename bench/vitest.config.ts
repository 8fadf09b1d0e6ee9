import { defineConfig, mergeConfig } from 'vitest/config';
import base from '../vitest.config';

export default mergeConfig(
  base,
  defineConfig({ test: { include: ['bench/run.test.ts'], reporters: ['dot'] } }),
);
