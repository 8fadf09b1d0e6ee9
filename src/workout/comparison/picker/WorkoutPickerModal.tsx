import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSInput } from '#/design/controls/DSInput';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { athleteName } from '#/shell/chrome/athleteName';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { ComparisonWorkoutSummary } from '../session';
import { titleOf, WorkoutLine } from './workoutLine';
import { readRecentWorkouts, searchWorkouts } from './workoutLists';

export interface WorkoutPickerModalProps {
  visible: boolean;
  /** Whose workouts are listed; for a coach the first choice. */
  athleteUserId: Id | null | undefined;
  /** Lets the user choose among `athletes`. */
  isCoach?: boolean;
  athletes?: readonly Pick<Athlete, 'id' | 'full_name' | 'mobile'>[];
  /** What the workout is for, such as "A" or "Strava". */
  slotLabel?: string;
  /** A workout that can't be picked. */
  excludeId?: Id;
  onClose: () => void;
  onSelect: (workout: ComparisonWorkoutSummary) => void;
}

/** A sheet to pick a workout that was done: one of the last weeks, or any by its title. */
export function WorkoutPickerModal(props: WorkoutPickerModalProps) {
  const { visible, athleteUserId, onClose } = props;
  const [opened, setOpened] = useState({ visible, athleteUserId, turn: 0 });
  // Each time it begins anew; while it leaves the screen it stays as it was.
  if (opened.visible !== visible || opened.athleteUserId !== athleteUserId) {
    setOpened({ visible, athleteUserId, turn: opened.turn + (visible ? 1 : 0) });
  }
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      scrimColor="rgba(0,0,0,0.35)"
      avoidKeyboard
      closeLabel={null}
      onRequestClose={onClose}
      style={styles.sheet}
    >
      <Picker key={opened.turn} {...props} />
    </ModalBase>
  );
}

/** One search follows the last key. */
const TYPING_MS = 300;

function useWorkouts(
  { visible, excludeId }: WorkoutPickerModalProps,
  athlete: Id | null | undefined,
  query: string,
) {
  const [typed, setTyped] = useState('');
  useEffect(() => after(query ? TYPING_MS : 0, () => setTyped(query)), [query]);
  const asked = visible && athlete ? String(athlete) : undefined;
  const recent = useAnswer({
    ask: asked,
    athleteId: athlete,
    read: (signal) => readRecentWorkouts(athlete as Id, signal),
  });
  const search = useAnswer({
    ask: asked && query && typed === query ? JSON.stringify([asked, query, excludeId]) : undefined,
    read: (signal) => searchWorkouts(athlete as Id, query, excludeId, signal),
  });
  if (!query) {
    return { ...recent, data: recent.data?.filter(({ id }) => !sameId(id, excludeId)) };
  }
  return { ...search, loading: search.loading || typed !== query };
}

function Picker(props: WorkoutPickerModalProps) {
  const { athleteUserId, isCoach = false, athletes = [], slotLabel, onClose, onSelect } = props;
  const theme = useXeltoTheme();
  const { bottom } = useSafeAreaInsets();
  const [text, setText] = useState('');
  const [chosen, choose] = useState(athleteUserId);
  const query = text.trim();
  const { data, error, loading, retry } = useWorkouts(props, chosen, query);

  const list = () => (
    <FlatList
      data={data}
      keyExtractor={({ id }) => String(id)}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.list, { paddingBottom: 16 + bottom }]}
      ListEmptyComponent={
        <View style={styles.nothing}>
          {error ? (
            <LoadFailure onRetry={retry}>{t('native.n37659033d64e')}</LoadFailure>
          ) : (
            <DataText kind="smallTight" tone="muted">
              {t(query ? 'native.neab04241db62' : 'native.ncffc58b15fe3')}
            </DataText>
          )}
        </View>
      }
      renderItem={({ item }) => (
        <RecordBoundary>
          <WorkoutRow
            workout={item}
            onPress={() => {
              onSelect(item);
              onClose();
            }}
          />
        </RecordBoundary>
      )}
    />
  );
  return (
    <View style={[styles.panel, { backgroundColor: theme.surface }]}>
      <Row style={[styles.head, { borderColor: theme.hairline }]}>
        <View style={styles.titles}>
          <Heading style={styles.title}>
            {slotLabel ? t('native.n85ad0f3d8535', { p0: slotLabel }) : t('native.na10bdf337db9')}
          </Heading>
          <DataText numberOfLines={1} kind="smallTight" tone="muted">
            {query ? t('native.n5bffc9a9b309', { p0: query }) : t('native.n5226e78eac27')}
          </DataText>
        </View>
        <SheetCross onClose={onClose} />
      </Row>
      {isCoach && athletes.length > 1 && (
        <FormScrollView style={styles.roster} contentContainerStyle={styles.rosterContent}>
          <Row accessibilityRole="radiogroup" style={styles.chips}>
            {athletes.map((each) => (
              <DSFilterChip
                key={each.id}
                accessibilityRole="radio"
                label={athleteName(each)}
                active={sameId(each.id, chosen)}
                onPress={() => choose(each.id)}
              />
            ))}
          </Row>
        </FormScrollView>
      )}
      <View style={styles.search}>
        <DSInput
          losesNothing
          size="sm"
          value={text}
          onChangeText={setText}
          placeholder={t('native.n568cc4ac9c59')}
          accessibilityLabel={t('native.n568cc4ac9c59')}
          autoCorrect={false}
          returnKeyType="search"
        />
      </View>
      <LoadingContent fill loading={loading} renderContent={list} />
    </View>
  );
}

function WorkoutRow({
  workout,
  onPress,
}: {
  workout: ComparisonWorkoutSummary;
  onPress: () => void;
}) {
  const theme = useXeltoTheme();
  return (
    <PressTarget onPress={onPress} style={styles.press}>
      <ChartNeuCard compact>
        <View style={styles.lines}>
          <DataText numberOfLines={1} style={{ color: theme.text, fontFamily: theme.fontBold }}>
            {titleOf(workout)}
          </DataText>
          <WorkoutLine load workout={workout} />
        </View>
      </ChartNeuCard>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  sheet: { height: '88%', maxHeight: '88%' },
  panel: { flex: 1 },
  head: { gap: 12, paddingHorizontal: 16, paddingVertical: 10, borderBottomWidth: 1 },
  titles: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 26 },
  // A coach of many still sees the workouts.
  roster: { flexGrow: 0, maxHeight: 132 },
  rosterContent: { paddingHorizontal: 16, paddingTop: 10 },
  chips: { flexWrap: 'wrap', gap: 8 },
  search: { paddingHorizontal: 16, paddingVertical: 10 },
  list: { flexGrow: 1, gap: 10, paddingHorizontal: 16, paddingTop: 4 },
  nothing: { alignItems: 'center', padding: 24 },
  press: { alignItems: 'stretch' },
  lines: { gap: 4 },
});
