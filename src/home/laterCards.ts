import { type ComponentType, lazy } from 'react';

/** A card whose code comes when it is first drawn. Should that fail, the home stands without it. */
const later = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  lazy(async (): Promise<{ default: ComponentType<Props> }> => {
    const nothing = () => null;
    return { default: await load().catch(() => nothing) };
  });

/** Brings the charts along. */
export const PeakPreview = later(
  async () =>
    (await import('#/charts/dashboard/preview/ProfilePeakPreviewCard')).ProfilePeakPreviewCard,
);
