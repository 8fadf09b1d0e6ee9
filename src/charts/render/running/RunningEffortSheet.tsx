/*
 * Shows the effort behind a chosen value in a bottom sheet. The selection says which point is
 * meant and whether its best of all time counts; together with the view this decides the title,
 * the effort and the button to its workout. In the world view, comparisons with competitions
 * follow. Texts for missing figures are filled in on the way, since much of a point is optional.
 */
import { NavigationContext } from '@react-navigation/native';
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { recordsOf } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { SourceLink } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { compactDayText } from '#/locale/serverDay';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { type MaybeNavigator, openWorkout } from '#/shell/navigation/navigate';
import { isMarked, serverNumber } from '#/workout-model/numbers';
import { formatPaceSeconds, paceFromKmh } from '#/workout-model/pace';
import {
  type CompetitionReference,
  formatRunningProfileValue,
  oneDecimal,
  profileWord,
  type RunningEffort,
  type RunningProfileView,
  runningEffortForView,
  type WorldScore,
} from './profile';
import type { RunningSelection } from './RunningRecord';

interface RunningEffortSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Stays while the sheet goes. */
  selection?: RunningSelection;
  /**
   * Has to be the view in which the selection was made, or the title and the effort would rate the
   * point differently from the figure that was pressed.
   */
  view: RunningProfileView;
  athleteId?: Id;
}

const text = (key: KeyBelow<'charts.runningProfile'>, values?: Record<string, unknown>) =>
  t(`charts.runningProfile.${key}`, values);

/** The run behind a value, and what the value is worth beside competitions. */
export function RunningEffortSheet({
  visible,
  onClose,
  selection,
  view,
  athleteId,
}: RunningEffortSheetProps) {
  // Read from the context directly, because the useNavigation hook throws where there is no
  // navigator. Here the value is just undefined then.
  const navigation = useContext(NavigationContext) as unknown as MaybeNavigator;
  // Nothing has been picked yet. This return must stay below the hook above, which has to run on
  // every render.
  if (!selection) return null;
  // An effort can be missing in one view and present in another, since each rating names its own.
  // The title still stands then, with a placeholder for the value.
  const { point, history } = selection;
  const effort = runningEffortForView(point, view, history);
  const world = history ? point.all_time_world_benchmark : point.world_benchmark;
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      title={`${point.duration_sec}s · ${formatRunningProfileValue(point, view, history)}`}
    >
      <View style={styles.lines}>
        {effort ? (
          <>
            <Effort effort={effort} />
            {!history && (
              <Copy>{text('speedChange', { value: oneDecimal(point.change_percent) })}</Copy>
            )}
            <DSButton
              size="sm"
              label={text('viewWorkout')}
              onPress={() => {
                // The sheet is told to close before the workout opens, so that it isn't left open
                // over the screen it leads to.
                onClose();
                openWorkout(navigation, {
                  id: effort.activity_id,
                  userId: Number(athleteId),
                  from: 'chart',
                });
              }}
            />
          </>
        ) : (
          <Copy>{text(point.observed ? 'qualityLimited' : 'missingDuration')}</Copy>
        )}
        {view === 'world' && world && <World world={world} />}
      </View>
    </DSBottomSheet>
  );
}

/**
 * A speed of 12 gives "12.00 km/h · 5:00 /km". The lines serve as their own keys, so they have to
 * differ from each other.
 */
function Effort({ effort }: { effort: RunningEffort }) {
  const { activity_date, speed_kmh, confidence, start_offset_sec, end_offset_sec } = effort;
  const speed = serverNumber(speed_kmh)?.toFixed(2) ?? MISSING;
  // The stretch is shown only when both ends are numbers: 60 and 360 add "60–360s", while a single
  // end adds nothing.
  const part = [start_offset_sec, end_offset_sec].filter((time) => serverNumber(time) !== null);
  const lines = [
    compactDayText(activity_date) || MISSING,
    `${speed} km/h · ${paceFromKmh(speed_kmh)} /km`,
    `${text('confidence')}: ${confidence ?? MISSING}${part.length === 2 ? ` · ${part.join('–')}s` : ''}`,
  ];
  return lines.map((line) => <Copy key={line}>{line}</Copy>);
}

/**
 * The references pass through recordsOf, which drops entries that are no records, so a null in the
 * list does no harm. The caveat closes the block even when there are no references.
 */
const World = ({ world }: { world: WorldScore }) => (
  <>
    {isMarked(world.above_reference) && <Copy>{text('world.aboveReference')}</Copy>}
    {isMarked(world.rolling_start) && <Copy muted>{text('world.rollingStart')}</Copy>}
    {recordsOf(world.competition_references).map((reference) => (
      <Competition key={reference.key} reference={reference} />
    ))}
    <Copy muted>{text('competition.caveat')}</Copy>
  </>
);

/**
 * Gives one or two lines, depending on the status. Outside the reference's range there is no
 * figure at all; with any status but 'available' the score and pace stand without a verdict.
 */
function comparison(reference: CompetitionReference): string[] {
  const { status, reference_score, reference_pace_sec_per_km: pace } = reference;
  if (status === 'outside_reference_range') return [text('competition.outsideRange')];
  const value = `${oneDecimal(reference_score)}% · ${formatPaceSeconds(pace)} /km`;
  if (status !== 'available') return [value];
  // A score of 97.5 that misses the reference by 2.5 points gives "97.5%" with the pace, then the
  // text for the gap with "2.5". Where the reference is met, the gap isn't read.
  return [
    value,
    reference.meets_reference
      ? text('competition.atOrAbove')
      : text('competition.gap', { value: oneDecimal(reference.gap_percentage_points) }),
  ];
}

function Competition({ reference }: { reference: CompetitionReference }) {
  const theme = useXeltoTheme();
  const { key, edition, basis, source_url } = reference;
  // Empty parts are dropped before joining, so a lone edition has no dangling separator.
  const about = [edition, basis].filter(Boolean).join(' · ');
  return (
    <View style={[styles.card, { borderColor: theme.hairline }]}>
      <Copy title>{profileWord('competition.labels', key)}</Copy>
      <Copy muted>{about}</Copy>
      {comparison(reference).map((line) => (
        <Copy key={line}>{line}</Copy>
      ))}
      <SourceLink title={text('competition.officialSource')} url={source_url ?? ''} />
    </View>
  );
}

const styles = StyleSheet.create({
  lines: { gap: 10, paddingVertical: 8 },
  card: { gap: 4, padding: 12, borderWidth: 1, borderRadius: 14 },
});
