import { useState } from 'react';
import { getMe } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { User } from '#/backend/types';
import { xeltoColors } from '#/design/theme/tokens';
import { AddCoachModal } from '#/home/coach/AddCoachModal';
import { CoachAssistantModal } from '#/home/coach/CoachAssistantModal';
import { t } from '#/locale/translate';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { isMarked } from '#/workout-model/numbers';
import { MenuCard } from './MenuCard';

/** Who coaches an athlete, and who helps with that. */
export function CoachingCard({ user }: { user: User }) {
  const [open, setOpen] = useState<'coach' | 'assistants'>();
  const close = () => setOpen(undefined);
  return (
    <>
      <MenuCard>
        <SettingsMenuRow
          label={t('native.nbf2f891c418d')}
          description={t('settingsHub.addCoach')}
          icon="ion/school-outline"
          iconColor={xeltoColors.green[600]}
          onPress={() => setOpen('coach')}
        />
        <SettingsMenuRow
          last
          label={t('athleteAssistantSettings.add')}
          description={t('athleteAssistantSettings.description')}
          icon="ion/people-outline"
          iconColor={xeltoColors.blue[500]}
          onPress={() => setOpen('assistants')}
        />
      </MenuCard>
      <AddCoachModal
        visible={open === 'coach'}
        isCoached={isMarked(user.Is_coached)}
        onClose={close}
        onSent={() => void getMe(dispatch).catch(leaveEndedSession)}
      />
      <CoachAssistantModal
        selfManaged
        visible={open === 'assistants'}
        athlete={user}
        onClose={close}
      />
    </>
  );
}
