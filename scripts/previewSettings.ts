import { samplePeople } from '../sandbox/data/people.ts';

/** Otherwise it writes into the home folder, and fails where that can't be written to. */
export const quietExpo = { EXPO_NO_TELEMETRY: '1' };

const coaches = samplePeople().filter(({ role }) => role === 'coach');

/** What the web preview is built with: the design gallery, and the assistant for its coaches. */
export const previewSettings = {
  ...quietExpo,
  EXPO_PUBLIC_GALLERY: '1',
  EXPO_PUBLIC_ASSISTANT_USERS: coaches.map(({ id }) => id).join(),
};
