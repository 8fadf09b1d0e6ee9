import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['phones/**/*.test.ts'],
    // The clock of the played phones comes before everything that keeps a timer of its own.
    setupFiles: ['phones/device/clock.ts'],
    testTimeout: 120_000,
    reporters: [process.stdout.isTTY ? 'default' : 'minimal'],
  },
});
