import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { sameId } from '#/backend/store/ids';
import type { CoachCandidate } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { isCoachChangeMessage } from '#/shell/chrome/coachRoster';
import { Toaster } from '#/shell/chrome/Toaster';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { askToChangeCoach } from './askToChangeCoach';
import { CoachDiscoveryCard } from './CoachDiscoveryCard';
import { MobileSearch } from './MobileSearch';
import { Hint, PeoplePage, PeopleSheet } from './PeopleSheet';
import { reportRequestFailure } from './requestFailure';

interface AddCoachModalProps {
  visible: boolean;
  onClose: () => void;
  /** A request was sent, or may have been. */
  onSent?: () => void;
  /** The athlete has a coach, whom the new one would replace. */
  isCoached: boolean;
}

/** An athlete asks a coach for guidance; the coach decides. */
export function AddCoachModal(props: AddCoachModalProps) {
  const [round, setRound] = useState(0);
  return (
    <PeopleSheet visible={props.visible} onClose={props.onClose}>
      <AddCoach key={round} {...props} onRetry={() => setRound(round + 1)} />
    </PeopleSheet>
  );
}

interface AddCoachProps extends AddCoachModalProps {
  /** Begins anew. */
  onRetry: () => void;
}

interface Choice {
  coach?: CoachCandidate;
  /** Found, not pressed: another number means somebody else. */
  byNumber?: boolean;
}

function AddCoach({ visible, onClose, onSent, isCoached, onRetry }: AddCoachProps) {
  const theme = useXeltoTheme();
  const [choice, choose] = useState<Choice>({});
  const chosen = choice.coach;
  const [searching, setSearching] = useState(false);
  const { busy, write } = useRequestGuard(Number(visible));
  const { data: coaches, error } = useAnswer({
    ask: visible ? 'coaches' : undefined,
    read: async () => answerList(await ApiService.getRecommendedCoaches(), 'coaches'),
  });
  const isListed = coaches?.some(({ id }) => sameId(id, chosen?.id));

  const find = (mobile: string) => {
    setSearching(true);
    return ApiService.findCoachByMobile(mobile)
      .then((answer) => answerField(answer, 'coach'))
      .finally(() => setSearching(false));
  };

  /** Answers whether the server wants to hear first that the coach is to be replaced. */
  const request = (coach: CoachCandidate, replace: boolean) =>
    write(async (answer): Promise<boolean> => {
      try {
        await ApiService.sendAthleteCoachRequest(coach.id, replace);
      } catch (failure) {
        const isQuestion = !replace && isCoachChangeMessage(extractApiErrorMessage(failure, ''));
        if (isQuestion && answer.isCurrent()) return true;
        if (answer.isSameSession()) onSent?.();
        // Nobody is asked any more whose sheet is closed: he hears why it wasn't sent.
        const p0 = coach.full_name ?? '';
        const told = isQuestion ? new Error(t('coachingRequest.changeUnasked', { p0 })) : failure;
        await reportRequestFailure(told, answer);
        return false;
      }
      if (!answer.isSameSession()) return false;
      Toaster({
        type: 'success',
        text1: t('native.n19f797a8527e'),
        text2: t('native.nf1f9286968e0'),
      });
      onSent?.();
      if (answer.isCurrent()) onClose();
      return false;
    });
  const askToReplace = (coach: CoachCandidate) =>
    askToChangeCoach(coach.full_name ?? '', () => void request(coach, true));
  const send = async () => {
    if (!chosen) return;
    if (isCoached || (await request(chosen, false))) askToReplace(chosen);
  };

  return (
    <PeoplePage
      title={t('native.nbf2f891c418d')}
      subtitle={t('native.na8ce7f48bf0f')}
      onClose={onClose}
      footer={
        <>
          {chosen && (
            <DataText numberOfLines={1} kind="large" bold style={styles.chosen}>
              {chosen.full_name}
            </DataText>
          )}
          <DSButton
            label={t('native.n3aceba34bd54')}
            disabled={!chosen}
            loading={busy}
            onPress={() => void send()}
            style={styles.wide}
          />
        </>
      }
    >
      <Hint text={t('native.n9c3fcf48b0dd')} />
      <MobileSearch<CoachCandidate>
        label={t('app.addCoach.mobileLabel')}
        find={find}
        onFound={(coach) => choose({ coach, byNumber: true })}
        onType={() => choice.byNumber && choose({})}
        nobody={t('native.n1679c46cd733')}
        disabled={busy}
      />
      {chosen && !isListed && <CoachDiscoveryCard coach={chosen} selected />}
      <View>
        <Heading style={styles.heading}>{t('app.addCoach.topTitle')}</Heading>
        <Hint text={t('app.addCoach.topHint')} />
      </View>
      {coaches?.map((coach, index) => (
        <CoachDiscoveryCard
          key={coach.id}
          coach={coach}
          rank={index + 1}
          selected={sameId(coach.id, chosen?.id)}
          disabled={busy || searching}
          onPress={() => choose({ coach })}
        />
      ))}
      {coaches?.length === 0 && <Hint text={t('app.addCoach.emptyCoaches')} />}
      {!coaches && error !== undefined && (
        <View style={styles.state}>
          <Hint live text={t('app.addCoach.coachesError')} />
          <DSButton
            variant="ghost"
            label={t('app.addCoach.retryCoaches')}
            disabled={busy || searching}
            onPress={onRetry}
          />
        </View>
      )}
      {!coaches && error === undefined && (
        <View style={styles.state}>
          <NmActivityIndicator color={theme.accent} />
          <Hint text={t('app.addCoach.loadingCoaches')} />
        </View>
      )}
    </PeoplePage>
  );
}

const styles = StyleSheet.create({
  chosen: { textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
  heading: { fontSize: 16, lineHeight: 26 },
  state: { alignItems: 'center', gap: 8, paddingVertical: 16 },
});
