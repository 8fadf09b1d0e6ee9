import { registerSignOutStep } from '#/backend/session/signOutSteps';

// They clean up what the phone has stored for a user. No start needs them but one that finishes a sign-out.
registerSignOutStep('files', () =>
  Promise.all([import('#/rides/fileRides'), import('#/wellness/checkin/storedDay')]),
);
