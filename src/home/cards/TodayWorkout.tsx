/*
 * Draws one workout of the day from its record: a head with sport, title and status, tiles for the
 * key figures, the structure as a bar, the description and the buttons. Each part is left out when
 * the record has nothing for it. Details can always be opened, while starting depends on the
 * caller as well as on the workout. The component holds no state and reports presses through the
 * callbacks it is given.
 */
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { workoutSessionTint } from '#/calendar/agenda/workoutCardItem';
import { canStartCalendarWorkout, hasRecordedCalendarWorkout } from '#/calendar/days/workouts';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { ControlsOf } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { CalendarWorkoutShareButton } from '#/workout/detail/share/CalendarWorkoutShareButton';
import { hourClock } from '#/workout-model/clock';
import { isWorkoutDone, todayWorkoutMetrics } from '#/workout-model/days/todayWorkout';
import { localSportName } from '#/workout-model/days/workoutItem';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { sportGlyph } from '#/workout-model/sports/sportIconName';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';

interface TodayWorkoutProps {
  workout: WorkoutRecord;
  /** It was pressed to start, and waits for the rest of its record. */
  starting: boolean;
  /**
   * Called by the details button, which is there whatever the state of the workout.
   */
  onOpen: () => void;
  /**
   * Without it no start button is shown, even for a workout that could be started.
   */
  onStart?: () => void;
}

/** One workout of the day. */
export function TodayWorkout({ workout, starting, onOpen, onStart }: TodayWorkoutProps) {
  // Gives the whole block its tinted ground and the head its mark and colour.
  const done = isWorkoutDone(workout);
  const structure = workout.structure?.structure;
  const sport = localSportName(workout.workout_type?.name);
  // A workout without a title goes by its sport, and with neither the title is an empty string, as
  // Title expects text.
  const title = localSportName(workout.title) || sport || '';
  // The structure is tested by its length, so an empty list draws no bar. The start button needs
  // both onStart and the consent of canStartCalendarWorkout, and shows itself loading while
  // starting is true.
  return (
    <ControlsOf value={title}>
      <View style={[styles.workout, done && styles.done]}>
        <Title workout={workout} sport={sport} title={title} done={done} />
        <Tiles workout={workout} />
        {structure?.length ? (
          <WorkoutStructureBar
            structure={structure}
            primaryIntensityMetric={workout.structure?.primaryIntensityMetric}
            maxHeightPercent={6}
            barHeightPercent={5}
          />
        ) : null}
        {workout.description ? (
          <DataText numberOfLines={4} kind="mediumLoose" tone="muted">
            {workout.description}
          </DataText>
        ) : null}
        {onStart && canStartCalendarWorkout(workout, true) && (
          <DSButton
            variant="secondary"
            label={t('dailyCheckin.entry.start')}
            loading={starting}
            onPress={onStart}
            style={styles.button}
          />
        )}
        <DSButton
          variant="glass"
          label={t('home.todayCard.details')}
          onPress={onOpen}
          style={styles.button}
        />
      </View>
    </ControlsOf>
  );
}

interface TitleProps {
  workout: WorkoutRecord;
  sport: ReturnType<typeof localSportName>;
  title: string;
  done: boolean;
}

/**
 * The sport stands in small print above the title, and a done workout adds its mark beside it. The
 * share button at the end depends on a recording, not on done, so the two can appear apart.
 */
function Title({ workout, sport, title, done }: TitleProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const type = workout.workout_type;
  // Shared by the sport's icon, the check mark and its caption, with a light green for the dark
  // theme and a dark one for the light theme.
  const doneColor = theme.name === 'dark' ? '#8EE5AA' : '#216A3B';
  // The id on the workout itself goes before that of the nested type. The type's English name is
  // handed over too, and not the translated one, so the picture doesn't hang on the language.
  const glyph = sportGlyph(workout.workout_type_id ?? type?.id, type?.english_name);
  // Changes just the words of the mark: a workout done in part keeps the colour and icon of a
  // finished one.
  const { partial } = workoutOutcomeState(workout);
  return (
    <Row style={styles.head}>
      <View style={[styles.sport, { backgroundColor: theme.control }]}>
        <Icon name={glyph} size={24} color={done ? doneColor : theme.accentText} />
      </View>
      <View style={styles.words}>
        <Row style={styles.status}>
          <DataText style={[styles.small, { color: theme.textMuted }]}>{sport}</DataText>
          {done && (
            <Row style={styles.caption}>
              <Icon name="ion/checkmark-circle-outline" size={14} color={doneColor} />
              <DataText style={[styles.small, { color: doneColor, fontFamily: theme.fontBold }]}>
                {t(partial ? 'workoutOutcome.partial' : 'calendarStatusParity.done')}
              </DataText>
            </Row>
          )}
        </Row>
        <DataText
          numberOfLines={2}
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold, textAlign }]}
        >
          {title}
        </DataText>
      </View>
      {hasRecordedCalendarWorkout(workout) && (
        <CalendarWorkoutShareButton workoutId={workout.id} compact />
      )}
    </Row>
  );
}

/**
 * The icon also serves as the key, so no two tiles may share one.
 */
interface Tile {
  icon: IconName;
  label: string;
  value: string;
}

/**
 * Collects up to three tiles in the order duration, distance, load. A workout without any of these
 * figures gives an empty list.
 */
function tilesOf(workout: WorkoutRecord): Tile[] {
  const { duration, distance, load } = todayWorkoutMetrics(workout);
  const { distanceUnit } = sportEntryProfile(workout.workout_type_id ?? workout.workout_type?.id);
  const tiles: Tile[] = [];
  // A duration of 0 is left out like a missing one, and so is a distance of 0 below.
  if (duration) {
    const label = t('calendar.agenda.duration');
    tiles.push({ icon: 'mci/timer-outline', label, value: hourClock(duration) });
  }
  if (distance) {
    // Distances are held in metres. A sport counted in metres shows the number as it is, say 1500;
    // otherwise 1500 is divided to 1.5 and formatted before the unit is added.
    const amount = distanceUnit === 'meters' ? distance : formatMeasure(distance / 1000, 2, 2);
    const value = `${amount} ${t(`actualEntry.${distanceUnit}`)}`;
    tiles.push({ icon: 'mci/map-marker-distance', label: t('calendar.agenda.distance'), value });
  }
  // Unlike the other two, a load of 0 does get a tile, since only null counts as missing. 54.6 is
  // shown as 55 TSS.
  if (load !== null) {
    const value = `${Math.round(load)} TSS`;
    tiles.push({ icon: 'mci/lightning-bolt-outline', label: t('calendar.agenda.load'), value });
  }
  return tiles;
}

/**
 * Keeps value and label on one line: a value of 15 may shrink to 10.5 before it is cut off.
 */
const oneLine = { numberOfLines: 1, adjustsFontSizeToFit: true, minimumFontScale: 0.7 };

function Tiles({ workout }: { workout: WorkoutRecord }) {
  const theme = useXeltoTheme();
  const tiles = tilesOf(workout);
  // An empty row would still count as a child of the block and add a second gap of 12 between its
  // neighbours.
  if (tiles.length === 0) return null;
  // The tiles share the width equally and go onto a further line when there is less than 80 for
  // each.
  return (
    <Row style={styles.tiles}>
      {tiles.map(({ icon, label, value }) => (
        <View key={icon} style={[styles.tile, { backgroundColor: theme.control }]}>
          <Icon name={icon} size={16} color={theme.textMuted} />
          <DataText {...oneLine} style={[styles.value, { color: theme.text }]}>
            {value}
          </DataText>
          <DataText {...oneLine} style={[styles.label, { color: theme.textMuted }]}>
            {label}
          </DataText>
        </View>
      ))}
    </Row>
  );
}

/**
 * Only a done workout has padding and rounded corners, as it alone has a ground of its own; the
 * others lie directly on the card around them.
 */
const styles = StyleSheet.create({
  workout: { gap: 12 },
  done: { padding: 12, borderRadius: 16, backgroundColor: workoutSessionTint.completed },
  head: { gap: 12 },
  sport: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0 },
  status: { gap: 8, flexWrap: 'wrap' },
  title: { fontSize: 16, lineHeight: 26 },
  small: { fontSize: 12, lineHeight: 20 },
  tiles: { flexWrap: 'wrap', alignItems: 'stretch', gap: 8 },
  tile: {
    flex: 1,
    minWidth: 80,
    alignItems: 'center',
    gap: 2,
    paddingVertical: 10,
    paddingHorizontal: 6,
    borderRadius: 14,
  },
  caption: { gap: 4 },
  value: { fontFamily: xeltoFonts.numberBold, fontSize: 15, lineHeight: 24 },
  label: { fontSize: 11, lineHeight: 18 },
  button: { width: '100%' },
});
