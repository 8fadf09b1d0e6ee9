import type { ReactNode } from 'react';
import { useHeld } from '#/backend/store/held';
import { ModalFront } from '#/design/sheets/AppModal';
import { createFrontHosts, useIsInFront } from '#/shell/chrome/frontHosts';
import { lateSheet } from '#/shell/late/lateSheet';
import { signInAsked } from '#/shell/requests/endedSession';

const SignInAgain = lateSheet(async () => (await import('./SignInAgain')).SignInAgain);

const hosts = createFrontHosts();

/** Stands once above all screens, and again in front of each modal; `front` stands in front of it. */
export function SignInAgainHost({ front }: { front: ReactNode }) {
  const asked = useHeld(signInAsked);
  const inFront = useIsInFront(hosts);
  return (
    <ModalFront value={front}>
      {inFront && <SignInAgain visible={asked} onClose={() => signInAsked.set(false)} />}
    </ModalFront>
  );
}
