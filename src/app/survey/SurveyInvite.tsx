/*
 * Runs the survey invitations for the signed-in user and shows the card they ask for. The effect
 * starts them for each user id and stops them when it changes or the component goes.
 */
import { useEffect, useRef, useState } from 'react';
import type { Id } from '#/backend/types';
import { SurveyCard } from './SurveyCard';
import { type SurveyDisplay, startSurveyInvites } from './surveyInvites';

/** Invites the signed-in user to a survey whenever the server runs one. */
export function SurveyInvite({ userId }: { userId?: Id | null }) {
  const [display, show] = useState<SurveyDisplay | null>(null);
  const invites = useRef<ReturnType<typeof startSurveyInvites>>(null);

  useEffect(() => {
    if (!userId) return undefined;
    const started = startSurveyInvites(userId, show);
    invites.current = started;
    return started.stop;
  }, [userId]);

  // After a change of user the former display is still in the state, so it is hidden by its
  // `userId`.
  if (!display || display.userId !== userId) return null;
  return (
    <SurveyCard
      key={display.displayId}
      campaign={display.campaign}
      onShow={() => invites.current?.noteShown()}
      onClose={() => invites.current?.close()}
    />
  );
}
