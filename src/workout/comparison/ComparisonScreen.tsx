import { useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { contentColumn } from '#/design/layout';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import type { ScreenParams } from '#/shell/navigation/routeParams';
import { Page } from '#/shell/page/Page';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { LiveComparison } from './LiveComparison';
import { WorkoutPickerModal } from './picker/WorkoutPickerModal';
import { SavedComparisons } from './SavedComparisons';
import { SaveSheet } from './SaveSheet';
import {
  defaultName,
  readComparisons,
  resolvePickerAthleteId,
  type SavedComparison,
  saveBody,
} from './saved';
import type { ComparisonWorkoutSummary } from './session';
import { useComparisonSession } from './useComparisonSession';
import { useComparisonStreams } from './useComparisonStreams';
import { usePrefill } from './usePrefill';

interface ComparisonScreenProps {
  chartUserId: Id;
  isCoach: boolean;
  athletes: readonly Athlete[];
  /** The workouts to begin with. */
  prefill: ScreenParams['comparison'];
}

type Slot = 'A' | 'B';

/** Two workouts side by side, and the comparisons that were kept. */
export function ComparisonScreen({
  chartUserId,
  isCoach,
  athletes,
  prefill = {},
}: ComparisonScreenProps) {
  const [tab, setTab] = useState<'live' | 'saved'>('live');
  const [picked, setPicked] = useState<Slot>('A');
  const [picking, setPicking] = useState(false);
  const [naming, setNaming] = useState(false);
  const scroll = useRef<ScrollViewInstance>(null);
  const { busy, write } = useRequestGuard();
  const [saveOnce] = useState(() => createDraftSender<SavedComparison>());
  const { session, compareTick, ...change } = useComparisonSession(null);
  const streams = useComparisonStreams(session, chartUserId, compareTick);
  const { workoutA, workoutB } = session;
  const owner = workoutA?.userId || chartUserId;

  const { workoutAId, workoutBId, workoutAUserId, workoutBUserId } = prefill;
  const first = usePrefill(workoutAId, workoutAUserId ?? chartUserId, change.setWorkoutA);
  const second = usePrefill(
    workoutAId && workoutBId,
    workoutBUserId ?? chartUserId,
    change.setWorkoutB,
  );
  const put = (slot: Slot, workout: ComparisonWorkoutSummary | null) => {
    (slot === 'A' ? first : second).drop();
    change.replaceWorkout(slot, workout);
  };
  const dropPrefills = () => {
    first.drop();
    second.drop();
  };

  const save = (name: string) =>
    write(async (answer) => {
      const { streamA, streamB } = streams;
      const body = saveBody({ name, session, streamA, streamB });
      if (!body) return;
      let earlier: readonly Id[];
      try {
        earlier = await saveOnce({
          owner,
          content: [body.name, session],
          send: () => ApiService.createComparison(owner, body),
          read: () => readComparisons(owner, { force: true }),
          isIn: (added) =>
            added.some(
              (each) =>
                each.name === body.name &&
                sameId(each.session.workoutA?.id, body.workout_a_id) &&
                sameId(each.session.workoutB?.id, body.workout_b_id),
            ),
        });
      } catch (failure) {
        await reportFailure(failure, answer, { title: 'native.nea5ed2b2ea51' });
        return;
      }
      if (answer.isSameSession()) {
        const text2 = earlier.length > 0 ? t('newEntry.earlier') : undefined;
        Toaster({ type: 'success', text1: t('native.na8cf14395e49'), text2 });
      }
      if (!answer.isCurrent()) return;
      setNaming(false);
      setTab('saved');
    });

  const [inSlot, inOther] = picked === 'A' ? [workoutA, workoutB] : [workoutB, workoutA];
  const pickerAthlete = resolvePickerAthleteId(
    isCoach,
    athletes,
    chartUserId,
    chartUserId,
    inSlot?.userId,
  );
  return (
    <>
      <Page
        header={false}
        scrollRef={scroll}
        title={t('native.n218c541f6067')}
        top={
          <View style={styles.tabs}>
            <DSSegmented
              options={[
                { value: 'live', label: t('native.nddc592a17b46') },
                { value: 'saved', label: t('native.n7d24bb2778c3') },
              ]}
              value={tab}
              onChange={setTab}
            />
          </View>
        }
      >
        {tab === 'live' ? (
          <LiveComparison
            session={session}
            streams={streams}
            athletes={athletes}
            filling={{ A: first.loading, B: second.loading }}
            onPick={(slot) => {
              setPicked(slot);
              setPicking(true);
            }}
            onClear={(slot) => put(slot, null)}
            onSwap={change.swapWorkouts}
            onMetric={change.setMetric}
            onAlignment={change.setAlignment}
            onApply={() => {
              change.triggerCompare();
              // The button stands at the end of all that it renews.
              scroll.current?.scrollTo({ y: 0, animated: true });
            }}
            onSave={() => setNaming(true)}
          />
        ) : (
          <SavedComparisons
            owner={owner}
            onOpen={(saved) => {
              dropPrefills();
              change.loadSession(saved.session);
              setTab('live');
            }}
          />
        )}
      </Page>
      <WorkoutPickerModal
        visible={picking && pickerAthlete !== null}
        athleteUserId={pickerAthlete}
        isCoach={isCoach}
        athletes={athletes}
        slotLabel={picked}
        excludeId={inOther?.id}
        onClose={() => setPicking(false)}
        onSelect={(workout) => put(picked, workout)}
      />
      <SaveSheet
        visible={naming}
        name={defaultName(session)}
        saving={busy}
        onClose={() => setNaming(false)}
        onSave={(name) => void save(name)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  tabs: {
    ...contentColumn,
    paddingHorizontal: 16,
    paddingBottom: 4,
  },
});
