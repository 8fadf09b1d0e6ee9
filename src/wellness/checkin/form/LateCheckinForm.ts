import { lateSheet } from '#/shell/late/lateSheet';

/** The form, whose pictures come with its code. */
export const LateCheckinForm = lateSheet(
  async () => (await import('./DailyCheckinForm')).DailyCheckinForm,
);
