import { contentColumn } from '#/design/layout';

/** Around what a page scrolls, also for a list: at its end the last row stands clear of the bar. */
export const pageContent = {
  ...contentColumn,
  gap: 16,
  padding: 16,
  paddingBottom: 48,
} as const;
