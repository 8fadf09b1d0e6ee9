/*
 * Gathers the inputs for a session's time, distance, pace and load on one panel. Minutes,
 * kilometers and pace go through the paced helpers, which tie them together for runs, while load
 * and sport details are written straight to the entry. The pickers get no commit handler, so each
 * change reaches the entry at once. The ends of the scales are remembered here and grow with large
 * values, so that a long or hard session still fits.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { workoutSessionTint } from '#/calendar/agenda/workoutCardItem';
import { DSButton } from '#/design/controls/DSButton';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';
import { parseEntryNumber } from '#/workout-model/entries/entryNumbers';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import type { QuickEntry } from '../formPieces';
import { ActualWorkoutFields } from './ActualWorkoutFields';
import { emptyActualEntry } from './actualEntry';
import { DistanceBarPicker } from './DistanceBarPicker';
import { MinuteDialPicker } from './MinuteDialPicker';
import { RunningPacePicker, SLOWEST_PACE } from './RunningPacePicker';
import { shownPace } from './runningPace';
import type { PacedMeasures } from './usePacedMeasures';
import { WorkoutDurationSheet } from './WorkoutDurationSheet';

/**
 * In minutes, so six hours; a longer session extends the dial.
 */
const LONGEST_DIAL = 360;
const LONGEST_BAR = 200;
/** What the server takes. */
const FARTHEST_KM = 1000;
const HIGHEST_LOAD = 10_000;

/** The end of the load's bar: the 27th of its coarse steps, or the next one that holds the load. */
const loadTop = (load: number): number => Math.max(1010, 200 + 30 * Math.ceil((load - 200) / 30));

/** The highest top since the card appeared: a scale doesn't shrink under the finger. */
function useWidest(top: number): number {
  const [widest, setWidest] = useState(top);
  // Setting state while rendering makes React render again at once with the new top. The
  // comparison is needed to end that: after 400, a top of 380 changes nothing and 400 is still
  // returned.
  if (top > widest) setWidest(top);
  return widest;
}

/**
 * NaN and the infinities count as 0, so the scales below are never computed from them.
 */
const amount = (value: number): number => (Number.isFinite(value) ? value : 0);

interface EntryMeasuresProps {
  entry: QuickEntry;
  /**
   * Takes only the fields that change.
   */
  onEntry: (part: Partial<QuickEntry>) => void;
  sportId: number | null;
  paced: PacedMeasures;
  disabled: boolean;
}

/** How long, how far and how hard a session is to be, or was. */
export function EntryMeasures({ entry, onEntry, sportId, paced, disabled }: EntryMeasuresProps) {
  const theme = useXeltoTheme();
  // Opens the sheet for an exact duration, from either the dial's number or the button below it.
  const [choosing, choose] = useState(false);
  const minutes = amount(entry.minutes);
  const kilometers = amount(entry.kilometers);
  // The entry holds the load as text; text that gives no number counts as 0.
  const load = amount(parseEntryNumber(entry.load) ?? 0);
  const { isRun, tie, enterMinutes, enterKilometers } = paced;
  // True while the distance follows from the pace instead of having been entered.
  const isMade = isRun && tie.made?.measure === 'kilometers';
  // Rounded up so that a fraction still fits: 400.5 minutes need a dial to 401.
  const longest = useWidest(Math.max(LONGEST_DIAL, Math.ceil(minutes)));
  // Wheels that pass the fastest paces make distances that nobody wants.
  const farthest = useWidest(isMade ? LONGEST_BAR : Math.max(LONGEST_BAR, kilometers));
  // A load of 1020 lies 27.3 coarse steps above 200, so the bar ends at the 28th, 1040, and stays
  // there if the load drops to 900.
  const hardest = useWidest(loadTop(load));

  // The panel brings its own surface, so the pickers leave theirs out.
  const bar = { disabled, compact: true, transparent: true };
  // A made distance of 260 stretches the bar only for as long as it lasts, through the second
  // maximum at the picker; an entered 260 is remembered. Changing the load by hand rounds it,
  // marks it as manual and clears the rpe, which would no longer belong to it.
  return (
    <DSGlassSurface tone="frost" style={[styles.panel, { backgroundColor: theme.surfaceRaised }]}>
      <Gradient
        aria-hidden
        colors={[workoutSessionTint[entry.mode], 'transparent']}
        style={styles.tint}
      />
      <SessionDetails entry={entry} onEntry={onEntry} sportId={sportId} disabled={disabled} />
      <MinuteDialPicker
        {...bar}
        minimumValue={0}
        maximumValue={longest}
        value={minutes}
        onValueChange={enterMinutes}
        onEdit={() => choose(true)}
      />
      <DSButton
        size="sm"
        variant="ghost"
        label={t('durationPicker.open')}
        disabled={disabled}
        onPress={() => choose(true)}
        style={styles.button}
      />
      {sportEntryProfile(sportId).distance && (
        <DistanceBarPicker
          {...bar}
          maximumValue={Math.max(farthest, kilometers)}
          highestTyped={FARTHEST_KM}
          precision={3}
          value={kilometers}
          onValueChange={enterKilometers}
        />
      )}
      {isRun && (
        <RunningPacePicker
          value={clamp(shownPace(tie, { minutes, kilometers }), 1, SLOWEST_PACE)}
          onChange={paced.choosePace}
          disabled={disabled}
        />
      )}
      {paced.waiting && (
        <DataText live kind="mediumTight" tone="muted">
          {t('pacePicker.needsMeasure')}
        </DataText>
      )}
      <DistanceBarPicker
        {...bar}
        scale="load"
        unit="TSS"
        precision={0}
        iconName="mci/lightning-bolt"
        label={t('manualEntry.load')}
        maximumValue={hardest}
        highestTyped={HIGHEST_LOAD}
        value={load}
        onValueChange={(value) =>
          onEntry({ load: String(Math.round(value)), loadMethod: 'manual', rpe: null })
        }
      />
      {choosing && (
        <WorkoutDurationSheet
          minutes={minutes}
          onConfirm={(value) => {
            // The sheet is closed here as well as by onClose, and the minutes take the same path
            // as those from the dial.
            choose(false);
            enterMinutes(value);
          }}
          onClose={() => choose(false)}
        />
      )}
    </DSGlassSurface>
  );
}

/** What only the sport has. Another sport takes back the details, and the distance with them. */
function SessionDetails({
  entry,
  onEntry,
  sportId,
  disabled,
}: Pick<EntryMeasuresProps, 'entry' | 'onEntry' | 'sportId' | 'disabled'>) {
  // Kept as text to compare with what the fields hand back. Kilometers are written only if that
  // text differs, so editing a detail leaves the distance, and whatever is tied to it, alone.
  const distance = entry.kilometers ? String(entry.kilometers) : '';
  return (
    <ActualWorkoutFields
      variant="session"
      hideMeasuredInputs
      showOutcomeOptions={false}
      showSportDetails={entry.mode === 'completed'}
      sportId={sportId}
      disabled={disabled}
      value={{ ...emptyActualEntry(), distance, details: entry.details ?? {} }}
      onChange={({ details, distance: left }) =>
        onEntry({ details, ...(left !== distance && { kilometers: Number(left) }) })
      }
    />
  );
}

/**
 * The hidden overflow keeps the tint inside the rounded corners, and without pointer events it
 * lets touches through to the inputs.
 */
const styles = StyleSheet.create({
  panel: { gap: 16, padding: 16, borderRadius: 20, overflow: 'hidden' },
  tint: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  button: { alignSelf: 'center' },
});
