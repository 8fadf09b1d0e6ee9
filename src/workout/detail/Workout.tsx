import { useRef, useState } from 'react';
import { type ScrollViewInstance, StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { noteSaved } from '#/backend/store/saved';
import { canStartCalendarWorkout, recorderParams } from '#/calendar/days/workouts';
import { useMayEditWorkouts } from '#/calendar/editRights';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayOfDateKey } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { goOnWithAthlete } from '#/shell/chrome/athleteRecord';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { WhoseName } from '#/shell/chrome/WhoseName';
import { hideMainTabBar } from '#/shell/navigation/tabRegistry';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { isRestDay } from '#/workout-model/days/restDay';
import { localSportName } from '#/workout-model/days/workoutItem';
import { positiveNumber } from '#/workout-model/numbers';
import { isCompletedWorkout } from '#/workout-model/outcomes/outcome';
import { canRecordForAthlete } from '#/workout-model/recordingRights';
import { AddToLibraryModal } from '../library/AddToLibraryModal';
import { canAddWorkoutToLibrary, exerciseOfWorkout } from '../library/canAddWorkoutToLibrary';
import { AnalysisPane } from './AnalysisPane';
import { DeleteWorkoutDialog } from './actions/DeleteWorkoutDialog';
import { useDeviceEntries } from './actions/useDeviceEntries';
import { useUsbSend } from './actions/useUsbSend';
import { useWorkoutDownload } from './actions/useWorkoutDownload';
import { type SheetEntries, WorkoutActionsSheet } from './actions/WorkoutActionsSheet';
import { useWorkoutComments } from './comments/useWorkoutComments';
import { WorkoutChromeHeader } from './header/WorkoutChromeHeader';
import { WorkoutDetailSegmentTabs, type WorkoutTab } from './header/WorkoutDetailSegmentTabs';
import { WorkoutOutcomeSection } from './outcome/WorkoutOutcomeSection';
import { hasSamples, withSamples } from './share/loadShareInput';
import { useWorkoutShare } from './share/useWorkoutShare';
import { hasWorkoutPower } from './summary/power/hasWorkoutPower';
import { PowerInDoubt, WorkoutPowerQualityCard } from './summary/power/WorkoutPowerQualityCard';
import { WorkoutSummaryTab } from './summary/WorkoutSummaryTab';
import { useFeelingSave } from './useFeelingSave';
import { useOpenedWorkout } from './useOpenedWorkout';
import { useOwnerThresholds } from './useOwnerThresholds';
import { headerDate, workoutDateKey } from './workoutDay';
import { useWorkoutPeople } from './workoutPeople';

/** One workout, planned or done, of the user or of one of a coach's athletes. */
export function Workout() {
  const { params } = useScreen<'workout'>();
  // What was begun for one workout, such as its deletion, reaches no other.
  return <Shown key={params.id} />;
}

function Shown() {
  const { params, open, openOver, back, navigation } = useScreen<'workout'>();
  const { leaveSaved } = useUnsavedChanges(navigation, false);
  const workoutId = Number(params.id);
  const opened = useOpenedWorkout(workoutId);
  const { workout } = opened;
  const people = useWorkoutPeople(workout, params.userId);
  const { ownerId } = people;
  const thresholds = useOwnerThresholds(people);
  const thread = useWorkoutComments({
    workoutId,
    workout,
    onSaved: opened.recordSaved,
    added: 'native.n357f94497a95',
    deleted: 'native.nd55b7cdba180',
  });
  const saveFeeling = useFeelingSave(workout, people);
  const file = useWorkoutDownload(workout);
  const toDevices = useDeviceEntries(workout);
  const toUsb = useUsbSend(workout);
  const share = useWorkoutShare(workoutId, async () => withSamples(workout ?? { id: workoutId }));
  const today = useToday();
  const scroll = useRef<ScrollViewInstance>(null);
  const [choosing, setChoosing] = useState(false);
  const [deleting, setDeleting] = useState(false);
  const [keeping, setKeeping] = useState(false);
  const leave = () => {
    hideMainTabBar(false);
    back();
  };
  const [tab, setTab] = useState<WorkoutTab>('summary');
  const [headHeight, setHeadHeight] = useState(0);
  const [overMap, setOverMap] = useState(true);
  const [doubted, setDoubted] = useState(false);
  const { surface } = useXeltoTheme();

  const dateKey = workoutDateKey(workout, params);
  const rest = isRestDay(workout);
  const mayEdit = useMayEditWorkouts(ownerId);
  const type = workout?.workout_type;
  const canKeep = !rest && canAddWorkoutToLibrary(workout);
  const analysable = workout !== undefined && !rest && hasSamples(workout);
  const analysing = analysable && tab === 'analyze';
  const retryDetails = analysable && opened.lacksDetails ? opened.reload : undefined;
  const canPlay =
    workout &&
    canRecordForAthlete(people.viewer, people.owner) &&
    canStartCalendarWorkout(workout, dayOfDateKey(dateKey) === today);

  const play = () => {
    if (!workout || ownerId === undefined) return;
    // Recordings belong to the selected athlete.
    goOnWithAthlete(ownerId, people.owner, () => open('recordWorkout', recorderParams(workout)));
  };
  const edit = (tab: 1 | 2) => () => {
    const workoutType = positiveNumber(type?.id) ?? undefined;
    open('workoutForm', {
      data: {
        date: dateKey,
        route: 'workout',
        id: workoutId,
        athleteId: ownerId,
        workoutType,
        tab,
      },
    });
  };
  /** Of the same athlete. */
  const openAnother = (id: number) => openOver({ id, userId: ownerId });
  const afterDeletion = ({ isInFront }: AnswerChecks) => {
    const change = noteSaved(ownerId);
    // A comment that was begun has nothing left to be about.
    if (isInFront()) leaveSaved(() => open('calendar', { change }));
  };
  const entries: SheetEntries = {
    edit: mayEdit && { onPress: edit(1) },
    compare: isCompletedWorkout(workout) && {
      onPress: () => open('comparison', { workoutAId: workoutId, workoutAUserId: ownerId }),
    },
    addToLibrary: canKeep && { onPress: () => setKeeping(true) },
    download: file.hasFile && { onPress: file.download, busy: file.busy },
    ...toDevices,
    sendToDevice: toUsb,
    delete: mayEdit && { onPress: () => setDeleting(true) },
  };
  const offersMore = Object.values(entries).some(Boolean);

  return (
    <>
      <Page
        header={false}
        scroll={false}
        top={
          <View
            onLayout={({ nativeEvent }) => setHeadHeight(nativeEvent.layout.height)}
            style={analysing && [styles.floating, !overMap && { backgroundColor: surface }]}
          >
            <WorkoutChromeHeader
              mode="view"
              // What floats has left the room that the screen keeps free for the clock.
              layout={analysing ? 'sticky' : 'inset'}
              overArtwork={analysing && overMap}
              title={workout?.title ?? ''}
              dateText={headerDate(dateKey)}
              sportName={localSportName(type?.name)}
              sportEnglishName={type?.english_name}
              garminSynced={Boolean(workout?.garmin_schedule_id)}
              onClose={leave}
              onPlay={canPlay ? play : undefined}
              onMore={workout && !rest && offersMore ? () => setChoosing(true) : undefined}
              onShare={workout && !rest ? share.open : undefined}
              shareLoading={share.busy}
            />
            {analysing && doubted && <PowerInDoubt />}
            {analysable && (
              <WorkoutDetailSegmentTabs value={analysing ? tab : 'summary'} onChange={setTab} />
            )}
          </View>
        }
        loading={!workout && !opened.error}
        error={opened.error}
        tryAgain={opened.reload}
      >
        {workout && (
          <View style={analysing ? styles.hidden : styles.pane}>
            <FormScrollView
              ref={scroll}
              showsVerticalScrollIndicator={false}
              keyboardDismissMode="on-drag"
              contentContainerStyle={pageContent}
            >
              <View style={styles.column}>
                <WhoseName id={ownerId} />
                {!rest && isCompletedWorkout(workout) && (
                  <WorkoutPowerQualityCard
                    workoutId={workoutId}
                    hasPower={hasWorkoutPower(workout)}
                    onSetAside={setDoubted}
                  />
                )}
                {ownerId !== undefined && (
                  <WorkoutOutcomeSection
                    workout={workout}
                    athleteId={ownerId}
                    editable={mayEdit}
                    onSaved={() => noteSaved(ownerId)}
                    onOpenActivity={openAnother}
                  />
                )}
                {retryDetails && (
                  <LoadFailure onRetry={retryDetails}>{t('native.n52a856081f5c')}</LoadFailure>
                )}
                <WorkoutSummaryTab
                  data={workout}
                  intensityThresholds={thresholds}
                  scrollRef={scroll}
                  onCommentSubmit={thread.add}
                  onDeleteComment={(id) => void thread.remove(id).catch(() => undefined)}
                  showCommentInvite={people.isOwn}
                  onFeelingSave={saveFeeling}
                  onEditStructure={mayEdit ? edit(2) : undefined}
                  onAttachmentsChanged={mayEdit ? () => void opened.recordSaved() : undefined}
                />
              </View>
            </FormScrollView>
          </View>
        )}
        {workout && analysable && (
          <View style={analysing ? styles.pane : styles.hidden}>
            <AnalysisPane
              workout={workout}
              people={people}
              thresholds={thresholds}
              shown={analysing}
              topInset={headHeight}
              onOverMap={setOverMap}
              onDetailsRetry={retryDetails}
              onOpenWorkout={({ id }) => (id === workoutId ? setTab('summary') : openAnother(id))}
            />
          </View>
        )}
      </Page>
      <WorkoutActionsSheet
        visible={choosing}
        title={workout?.title}
        onClose={() => setChoosing(false)}
        entries={entries}
      />
      <DeleteWorkoutDialog
        visible={deleting}
        workoutId={workoutId}
        workout={workout}
        onDeleted={afterDeletion}
        onClose={() => setDeleting(false)}
      />
      {workout && canKeep && (
        <AddToLibraryModal
          visible={keeping}
          workoutData={exerciseOfWorkout(workout)}
          onRequestClose={() => setKeeping(false)}
        />
      )}
      {share.page}
    </>
  );
}

const styles = StyleSheet.create({
  // Over the map, which reaches up to the edge of the screen.
  floating: {
    position: 'absolute',
    top: 0,
    right: 0,
    left: 0,
    zIndex: 1,
    pointerEvents: 'box-none',
  },
  pane: { flex: 1 },
  hidden: { display: 'none' },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: 16 },
});
