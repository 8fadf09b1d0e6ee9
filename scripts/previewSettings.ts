import { samplePeople } from '../sandbox/data/people.ts';

const coaches = samplePeople().filter(({ role }) => role === 'coach');

/** What the web preview is built with: the design gallery, and the assistant for its coaches. */
export const previewSettings = {
  EXPO_PUBLIC_GALLERY: '1',
  EXPO_PUBLIC_ASSISTANT_USERS: coaches.map(({ id }) => id).join(),
};
