/*
 * A card on which one workout step is edited in place. The step comes in as a prop and is never
 * changed here: the class and zone controls build a new step for `onChange`, and the length and
 * intensity parts are given the same callback. Opening an editor or the menu, moving and deleting
 * are only reported to the parent. The card keeps no state besides a ref to its marker, through
 * which a newly selected card is led to.
 */
import { memo, useContext, useEffect, useRef } from 'react';
import { type HostInstance, StyleSheet, View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { leadTo } from '#/platform/screenFocus';
import { DEFAULT_METRIC, type IntensityThresholds } from '#/workout-model/targets/metrics';
import type { BuilderZoneRange } from './builderZones';
import { RoundButton } from './RoundButton';
import { StepIntensity } from './StepIntensity';
import { StepLengthControls } from './StepLengthControls';
import { applyStepZone, selectedStepZone } from './stepEdits';
import { useStudioColors } from './useStudioColors';

/**
 * The card is memoized with a shallow comparison of these props. Callbacks, `zones`, `thresholds`
 * or a `handle` that are made anew at each render of the parent make every card render again.
 */
interface WorkoutStepCardProps {
  step: StructureStep;
  /** Just chosen elsewhere: whoever can't see that goes on here. */
  selected?: boolean;
  metric?: string;
  thresholds?: IntensityThresholds;
  zones?: readonly BuilderZoneRange[];
  /** Takes the step after every edit; the given one stays as it is. */
  onChange: (step: StructureStep) => void;
  onEditLength: () => void;
  onEditIntensity: () => void;
  onMetricPress: () => void;
  /**
   * May be missing, as may `onMoveDown`. The button is drawn all the same, with no press handler.
   */
  onMoveUp?: () => void;
  onMoveDown?: () => void;
  onDelete: () => void;
  onMenu: () => void;
  /** Lets the button of the actions carry the card to another place. */
  handle?: Partial<PressTargetProps>;
}

/**
 * One object for all cards without thresholds. A literal in the parameter list would be a new
 * object at each render, and whatever compares it by identity below would see a change.
 */
const NO_THRESHOLDS = {};

/**
 * Matches the whole word in any case: 'Active' and 'INTERVAL' are work, 'warmup' is not, and
 * neither is a step without a class. It decides only the colour of the marker.
 */
const isWorkStep = ({ intensityClass }: StructureStep): boolean =>
  /^(?:active|interval)$/i.test(intensityClass ?? '');

/** A step that is edited where it stands. */
export const WorkoutStepCard = memo(
  ({
    step,
    selected = false,
    metric = DEFAULT_METRIC,
    thresholds = NO_THRESHOLDS,
    zones = [],
    onChange,
    onEditLength,
    onEditIntensity,
    onMetricPress,
    onMoveUp,
    onMoveDown,
    onDelete,
    onMenu,
    handle,
  }: WorkoutStepCardProps) => {
    const theme = useXeltoTheme();
    const colors = useStudioColors();
    const { row } = useAppLayout();
    // A name from the context goes before the step's own as the label of the marker. If both are
    // empty the label is left undefined.
    const name = useContext(ControlsOf);
    const heading = useRef<HostInstance>(null);
    // Effects run once the view is in place, so the ref is filled by then. A card that mounts
    // already selected is led to as well, but later edits of a selected card don't lead there
    // again, since only `selected` is watched.
    useEffect(() => {
      if (selected) leadTo(heading.current);
    }, [selected]);
    // Shared by the intensity part and the zones, so that both read the step against the same
    // metric and thresholds, defaults included.
    const measures = { step, metric, thresholds, onChange };
    const bar = isWorkStep(step) ? colors.accent : colors.mutedBar;
    // In the foot, `handle` is spread before the label, icon and press handler of the menu button.
    // It can add to the button, but not replace those three.
    return (
      <View
        style={[
          styles.card,
          { backgroundColor: colors.card, borderColor: selected ? colors.accent : colors.card },
        ]}
      >
        <View
          ref={heading}
          accessible
          accessibilityRole="header"
          accessibilityLabel={name || step.name || undefined}
          style={[styles.marker, { backgroundColor: bar }]}
        />
        <Row style={styles.head}>
          <StepClass step={step} onChange={onChange} />
          <RoundButton quiet label={t('builderParity.up')} icon="ion/arrow-up" onPress={onMoveUp} />
          <RoundButton
            quiet
            label={t('builderParity.down')}
            icon="ion/arrow-down"
            onPress={onMoveDown}
          />
        </Row>
        <Row style={styles.body}>
          <StepLengthControls step={step} onChange={onChange} onEdit={onEditLength} />
          <StepIntensity {...measures} onEdit={onEditIntensity} onMetricPress={onMetricPress} />
        </Row>
        {zones.length > 0 && <StepZones {...measures} zones={zones} />}
        <Row style={styles.foot}>
          <PressTarget
            accessibilityLabel={t('builder.deleteStep')}
            onPress={onDelete}
            style={[row, styles.delete]}
          >
            <Icon name="ion/trash-outline" size={17} color={colors.muted} />
            <DataText style={{ color: colors.muted, fontFamily: theme.fontBold, fontSize: 12 }}>
              {t('builderParity.delete')}
            </DataText>
          </PressTarget>
          <RoundButton
            {...handle}
            label={t('builder.stepActions')}
            icon="mci/dots-horizontal"
            onPress={onMenu}
          />
        </Row>
      </View>
    );
  },
);

type StepPartProps = Pick<WorkoutStepCardProps, 'step' | 'onChange'>;

/**
 * Each word ends a text key, as in `builder.warmup`, and is also the class that is stored, except
 * for 'work'.
 */
const classes = ['warmup', 'work', 'recovery', 'cooldown'] as const;

/** Renames the step after its class, in the user's language: names are data. */
function StepClass({ step, onChange }: StepPartProps) {
  // Made while rendering so that the labels are in the current language. The entry 'work' becomes
  // the value 'active' with the text of `builder.work`.
  const options = classes.map((name) => ({
    value: name === 'work' ? 'active' : name,
    label: t(`builder.${name}`),
  }));
  // The class is compared in lower case, so a step with 'Warmup' still marks its option. A class
  // outside the four values matches none.
  return (
    <DSSegmented
      appearance="pill"
      size="sm"
      tone="accent"
      accessibilityLabel={t('builder.kind')}
      options={options}
      value={step.intensityClass?.toLowerCase()}
      onChange={(intensityClass) => {
        // Class and name go out in one new step, so the parent sees a single edit. Any earlier
        // name is replaced, even one that the user gave.
        const name = options.find(({ value }) => value === intensityClass)?.label;
        onChange({ ...step, intensityClass, name });
      }}
      style={styles.fill}
    />
  );
}

type StepZonesProps = StepPartProps &
  Required<Pick<WorkoutStepCardProps, 'metric' | 'thresholds' | 'zones'>>;

function StepZones({ step, metric, thresholds, zones, onChange }: StepZonesProps) {
  // Not stored on the card but worked out from the step at each render, so an edit of the
  // intensity elsewhere also moves the mark.
  const chosen = selectedStepZone(step, zones, metric, thresholds);
  // Without a fitting zone the value stays undefined instead of the -1 that `indexOf` would give.
  // `indexOf` looks for the very same object, not for an equal one.
  return (
    <DSSegmented
      appearance="pill"
      size="sm"
      tone="soft"
      direction="ltr"
      accessibilityLabel={t('builder.zone')}
      // By their places: a zone with a name may have the number of another one.
      options={zones.map(({ number, label }, at) => ({
        value: at,
        label: `Z${number}`,
        accessibilityLabel: `Z${number} ${label}`,
      }))}
      value={chosen && zones.indexOf(chosen)}
      onChange={(at) => {
        // A place outside the list gives undefined, and then the step is left alone.
        const zone = zones[at];
        if (zone) onChange(applyStepZone(step, zone));
      }}
    />
  );
}

/**
 * The marker takes 5 to 9 points from the right edge, inside the padding of 16, so it never covers
 * the controls. With both top and bottom set it grows with the card.
 */
const styles = StyleSheet.create({
  card: {
    paddingVertical: 6,
    paddingLeft: 10,
    paddingRight: 16,
    borderWidth: 1.5,
    borderRadius: 18,
  },
  marker: {
    position: 'absolute',
    right: 5,
    top: 16,
    bottom: 16,
    width: 4,
    borderRadius: 2,
  },
  head: { gap: 2 },
  fill: { flex: 1, minWidth: 0 },
  body: { alignItems: 'flex-start', gap: 8 },
  foot: { justifyContent: 'space-between' },
  delete: { gap: 6, paddingHorizontal: 8 },
});
