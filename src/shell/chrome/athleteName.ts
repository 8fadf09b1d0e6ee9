import type { Athlete } from '#/backend/types';

/** Some have only a number so far. */
export const athleteName = ({ id, full_name, mobile }: Partial<Athlete>): string =>
  full_name?.trim() || mobile || `#${id}`;
