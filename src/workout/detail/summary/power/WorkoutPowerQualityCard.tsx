import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import type { PowerQualityStatus } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, type WorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { showFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn } from '#/shell/requests/useSignals';
import { isMarked } from '#/workout-model/numbers';

type Status = PowerQualityStatus | undefined;

const getWorkoutPowerQuality = async (workoutId: number): Promise<Status> =>
  answerRecord(await ApiService.getWorkoutPowerQuality(workoutId));

const requestWorkoutPowerReview = async (
  workoutId: number,
  version: PowerQualityStatus['version'],
  note: string,
): Promise<Status> =>
  answerRecord(await ApiService.requestWorkoutPowerReview(workoutId, { version, note }));

interface WorkoutPowerQualityCardProps {
  workoutId: number;
  /** Of a workout without power nobody needs to hear that its review couldn't be read. */
  hasPower?: boolean;
  /** Told whether the power is set aside. */
  onSetAside?: (setAside: boolean) => void;
  /** Shown as it is, without asking for it. */
  initialStatus?: PowerQualityStatus;
  load?: typeof getWorkoutPowerQuality;
  requestReview?: typeof requestWorkoutPowerReview;
}

/** Says in a line that a workout's power is in doubt, where there is no room for the card. */
export function PowerInDoubt() {
  const styles = useWorkoutSummaryStyles(sheet);
  return <DataText style={[styles.title, styles.line]}>{t('powerQuality.title')}</DataText>;
}

/** Says that a workout's power is in doubt, and takes a request for its review. */
export function WorkoutPowerQualityCard(props: WorkoutPowerQualityCardProps) {
  const [attempt, setAttempt] = useState(0);
  const retry = () => setAttempt(attempt + 1);
  // Another workout and another attempt begin anew, with nothing of what was typed.
  return <QualityCard key={`${props.workoutId} ${attempt}`} {...props} onRetry={retry} />;
}

const SHORTEST_NOTE = 3;
const LONGEST_NOTE = 2000;

const reasons = new Map<string, TextKey>([
  ['source_changed', 'powerQuality.sourceReason'],
  ['power_duration_review', 'powerQuality.reason'],
]);

function QualityCard({
  workoutId,
  hasPower = true,
  onSetAside,
  initialStatus,
  load = getWorkoutPowerQuality,
  requestReview = requestWorkoutPowerReview,
  onRetry,
}: WorkoutPowerQualityCardProps & { onRetry: () => void }) {
  const styles = useWorkoutSummaryStyles(sheet);
  const { write, startRead, busy } = useRequestGuard(workoutId);
  const [status, setStatus] = useState<Status>(initialStatus);
  const [failed, setFailed] = useState(false);
  const [composing, setComposing] = useState(false);
  const [note, setNote] = useState('');
  const lost = failed && !composing;

  // biome-ignore lint/correctness/useExhaustiveDependencies: read once; the key begins anew
  useEffect(() => {
    if (initialStatus) return;
    const { isCurrent } = startRead();
    load(workoutId).then(
      (answer) => isCurrent() && setStatus(answer),
      (failure) => {
        void leaveEndedSession(failure);
        if (isCurrent()) setFailed(true);
      },
    );
  }, []);
  useAppReturn(() => lost && onRetry());

  const send = () =>
    write(async (answer) => {
      setFailed(false);
      try {
        const told = await requestReview(workoutId, status?.version, note.trim());
        const now = told ?? (await load(workoutId));
        if (!answer.isCurrent()) return;
        setStatus(now);
        setComposing(false);
      } catch (failure) {
        const show = async () => {
          setFailed(true);
          // It may have arrived all the same.
          const now = await load(workoutId).catch(() => undefined);
          if (now && answer.isCurrent()) setStatus(now);
        };
        await showFailure(failure, answer, show, { fallback: t('powerQuality.submitError') });
      }
    });

  const quarantined = isMarked(status?.quarantined);
  useEffect(() => onSetAside?.(quarantined), [onSetAside, quarantined]);
  const restoring = !quarantined && isMarked(status?.restoration_pending);
  if (!quarantined && !restoring && !(failed && hasPower)) return null;
  const requested = isMarked(status?.review_requested);
  const title = quarantined ? 'title' : restoring ? 'restoringTitle' : 'loadError';
  return (
    <DSGlassSurface entrance style={styles.card}>
      <DataText accessibilityRole="header" style={styles.title}>
        {t(`powerQuality.${title}`)}
      </DataText>
      {restoring && <DataText style={styles.text}>{t('powerQuality.restoring')}</DataText>}
      {quarantined && (
        <>
          <DataText style={styles.muted}>
            {t(reasons.get(status?.reason ?? '') ?? 'powerQuality.manualReason')}
          </DataText>
          <DataText style={styles.text}>{t('powerQuality.effect')}</DataText>
        </>
      )}
      {quarantined && requested && (
        <DataText live={!isMarked(initialStatus?.review_requested)} style={styles.requested}>
          {t('powerQuality.requested')}
        </DataText>
      )}
      {quarantined && !requested && composing && (
        <>
          <DataText style={styles.text}>{t('powerQuality.noteLabel')}</DataText>
          <DataTextInput
            multiline
            accessibilityLabel={t('powerQuality.noteLabel')}
            value={note}
            onChangeText={setNote}
            maxLength={LONGEST_NOTE}
            editable={!busy}
            style={styles.field}
          />
          <DSButton
            size="sm"
            label={t('powerQuality.send')}
            loading={busy}
            disabled={note.trim().length < SHORTEST_NOTE}
            onPress={send}
          />
        </>
      )}
      {quarantined && !requested && !composing && (
        <DSButton
          size="sm"
          variant="neutral"
          label={t('powerQuality.request')}
          onPress={() => setComposing(true)}
        />
      )}
      {failed && (
        <View style={styles.failure}>
          <DataText live style={styles.muted}>
            {t(`powerQuality.${composing ? 'submitError' : 'loadError'}`)}
          </DataText>
          {lost && (
            <DSButton
              size="sm"
              variant="neutral"
              label={t('powerQuality.retry')}
              onPress={onRetry}
            />
          )}
        </View>
      )}
    </DSGlassSurface>
  );
}

const sheet = (theme: WorkoutSummaryTheme) => {
  const text = { fontSize: 12, lineHeight: 20, color: theme.textPrimary };
  return StyleSheet.create({
    card: {
      alignSelf: 'stretch',
      gap: 10,
      padding: 16,
      borderRadius: 20,
      backgroundColor: theme.surface,
    },
    title: { ...text, fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 23 },
    line: {
      width: '96%',
      maxWidth: 480,
      alignSelf: 'center',
      marginBottom: 6,
      paddingVertical: 6,
      paddingHorizontal: 12,
      borderRadius: 12,
      backgroundColor: theme.surface,
    },
    text,
    muted: { ...text, color: theme.textSecondary },
    requested: { ...text, color: theme.pinkText },
    field: {
      ...text,
      minHeight: 80,
      padding: 12,
      borderWidth: 1,
      borderRadius: 14,
      borderColor: theme.divider,
      backgroundColor: theme.surfaceInset,
      textAlignVertical: 'top',
    },
    failure: { gap: 10 },
  });
};
