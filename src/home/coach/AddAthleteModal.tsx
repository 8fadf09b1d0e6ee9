import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { getAthletes } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import type { Athlete } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { isCoachReplacementConfirmation } from '#/shell/chrome/coachRoster';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isMarked } from '#/workout-model/numbers';
import { MobileSearch } from './MobileSearch';
import { Hint, PeoplePage, PeopleSheet } from './PeopleSheet';
import { reportRequestFailure } from './requestFailure';

/** An athlete as a coach finds one who isn't his. */
type FoundAthlete = Athlete & { is_coached?: unknown };

interface AddAthleteModalProps {
  visible: boolean;
  onClose: () => void;
  /** A request was sent. */
  onSent?: () => void;
}

/** A coach asks an athlete to train with him; the athlete decides. */
export const AddAthleteModal = (props: AddAthleteModalProps) => (
  <PeopleSheet visible={props.visible} onClose={props.onClose}>
    <AddAthlete {...props} />
  </PeopleSheet>
);

function AddAthlete({ visible, onClose, onSent }: AddAthleteModalProps) {
  const [athlete, setAthlete] = useState<FoundAthlete>();
  const { busy, write } = useRequestGuard(Number(visible));

  const send = () =>
    write(async (answer) => {
      if (!athlete) return;
      try {
        await ApiService.sendCoachRequest(athlete.id);
      } catch (failure) {
        // Whom the phone doesn't know yet may be among the coach's athletes already.
        getAthletes(dispatch, false, { force: true }).catch(leaveEndedSession);
        const title = 'coachingRequest.sendFailedTitle';
        if (!isCoachReplacementConfirmation(extractApiErrorMessage(failure, ''))) {
          await reportRequestFailure(failure, answer, title);
        } else if (answer.isSameSession()) {
          Toaster({ type: 'error', text1: t(title), text2: t('coachingRequest.alreadyCoached') });
        }
        return;
      }
      if (answer.isSameSession()) {
        Toaster({
          type: 'success',
          text1: t('native.n19f797a8527e'),
          text2: t('native.n56c7825c3927'),
        });
      }
      if (!answer.isCurrent()) return;
      onSent?.();
      onClose();
    });

  return (
    <PeoplePage
      title={t('native.n676dd84d357b')}
      subtitle={t('native.na8ce7f48bf0f')}
      onClose={onClose}
    >
      <Hint text={t('native.n9503ca29f6b3')} />
      <MobileSearch<FoundAthlete>
        find={async (mobile) =>
          answerField(await ApiService.findAthleteByMobile(mobile), 'athlete')
        }
        onFound={setAthlete}
        nobody={t('native.n3150fcdf4b4b')}
        disabled={busy}
      />
      {athlete && <AthleteCard athlete={athlete} />}
      <DSButton
        label={t('native.n3aceba34bd54')}
        icon={<Icon name="feather/send" size={18} color={brandAction.foreground} />}
        disabled={!athlete}
        loading={busy}
        onPress={() => void send()}
        style={styles.wide}
      />
    </PeoplePage>
  );
}

function AthleteCard({ athlete }: { athlete: FoundAthlete }) {
  const theme = useXeltoTheme();
  const name = athlete.full_name?.trim() ?? '';
  return (
    <Row style={[styles.card, { borderColor: theme.accent, backgroundColor: theme.surfaceRaised }]}>
      <View style={[styles.avatar, { backgroundColor: theme.accent }]}>
        <DataText style={[styles.initial, { color: theme.onAccent, fontFamily: theme.fontBold }]}>
          {[...name][0] ?? t('native.n7d06b69aad65')}
        </DataText>
      </View>
      <View style={styles.texts}>
        <DataText kind="title" bold>
          {name}
        </DataText>
        <DataText kind="smallLoose" tone="subtle">
          {athlete.mobile}
        </DataText>
        {isMarked(athlete.is_coached) && (
          <DataText kind="smallLoose" tone="error">
            {t('native.ndc1e53ebea02')}
          </DataText>
        )}
      </View>
    </Row>
  );
}

const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  card: { gap: 12, padding: 12, borderWidth: 1, borderRadius: 16 },
  avatar: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  initial: { fontSize: 18, lineHeight: 28 },
  texts: { flex: 1, minWidth: 0 },
});
