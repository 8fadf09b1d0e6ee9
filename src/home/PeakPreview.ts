import { late } from '#/shell/late/late';

/** Brings the charts along. The home stands without it until they are there. */
export const PeakPreview = late(
  async () =>
    (await import('#/charts/dashboard/preview/ProfilePeakPreviewCard')).ProfilePeakPreviewCard,
  () => null,
);
