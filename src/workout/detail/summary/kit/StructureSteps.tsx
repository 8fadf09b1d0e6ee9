/*
 * Lists a planned workout: an optional description, then its steps in groups, where a repeated
 * group stands under one line with its count. StructureSteps groups the blocks and leaves the
 * later groups of a long workout to a deferred render. StructureStepRow resolves a step and gets
 * the texts for its length and targets from the stepTexts functions, leaving out a line whose text
 * is empty. The measures pass unchanged from the card's props to the rows.
 */
import { useDeferredValue } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { StructureBlock, StructureStep } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWordTone } from '#/design/theme/wordTone';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { groupStructureBlocksForDisplay } from '#/workout-model/structure/builderSteps';
import { isOpenDurationStep, resolveStructLeafStep } from '#/workout-model/structure/steps';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { SectionCard } from './SectionCard';
import { fmtStepLength, fmtStepTargets } from './stepTexts';

/** What the lengths and targets of the steps are measured in. */
interface StepMeasures {
  /**
   * Decides whether a length without a unit is read as time.
   */
  primaryLengthMetric?: string | null;
  /**
   * Used for a target whose own type does not start with "percentOf".
   */
  primaryIntensityMetric?: string | null;
  /**
   * Lets a percentage be followed by absolute values: with an FTP of 250, 90–100 % also reads
   * 225–250 W.
   */
  intensityThresholds?: IntensityThresholds | null;
}

interface StructureStepsProps extends StepMeasures {
  structure?: readonly StructureBlock[];
  title?: string;
  subtitle?: string;
  description?: string | null;
  style?: StyleProp<ViewStyle>;
}

/** As many as fill the screen; the others follow while it is already in use. */
const FIRST_GROUPS = 12;

/** A planned workout, step by step. */
export function StructureSteps({
  structure = [],
  title = t('native.ned7b7bddc581'),
  subtitle = t('native.nb153e6469b01'),
  description,
  style,
  ...measures
}: StructureStepsProps) {
  const theme = useWorkoutSummaryTheme();
  const tone = useWordTone();
  const groups = groupStructureBlocksForDisplay(structure);
  // A workout of 30 groups is drawn with 12 at first and with all 30 in a later render of low
  // priority; one of 5 is drawn whole at once. After a change the number may lag behind the
  // groups, which slice allows for, as it stops at the end of the list.
  const drawn = useDeferredValue(groups.length, Math.min(groups.length, FIRST_GROUPS));
  // A description is enough to show the card, even without steps.
  if (groups.length === 0 && !description) return null;
  const text = [styles.text, { color: theme.textSecondary }];
  return (
    <SectionCard title={title} subtitle={subtitle} style={style}>
      {Boolean(description) && (
        <View style={groups.length > 0 && [styles.item, { borderBottomColor: theme.dividerSoft }]}>
          <DataText style={[styles.name, { color: theme.textPrimary }]}>
            {t('native.n6b12f15e748d')}
          </DataText>
          <DataText selectable style={text}>
            {description}
          </DataText>
        </View>
      )}
      {groups.slice(0, drawn).map(({ kind, steps, repeatCount }, index) => {
        // A repeat block that runs once gets no line of its own, since "×1" would say nothing.
        const repeated = kind === 'repeat' && repeatCount > 1;
        // Steps are set in when they are repeated, even a single one, or when several share a
        // group.
        const nested = repeated || steps.length > 1;
        const repeat = `${t('native.nea0439fc8738')}${repeatCount}`;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: steps have no names of their own
          <View key={index}>
            {repeated && (
              <DataText style={[styles.repeat, { color: tone(theme.pink) }]}>{repeat}</DataText>
            )}
            {steps.map((step, place) => (
              <StructureStepRow
                // biome-ignore lint/suspicious/noArrayIndexKey: steps have no names of their own
                key={place}
                {...measures}
                step={step}
                nested={nested}
              />
            ))}
          </View>
        );
      })}
    </SectionCard>
  );
}

interface StructureStepRowProps extends StepMeasures {
  step: StructureStep;
  nested: boolean;
}

function StructureStepRow({ step, nested, ...measures }: StructureStepRowProps) {
  const theme = useWorkoutSummaryTheme();
  const { textAlign } = useAppLayout();
  // Name, length and targets are all read from the resolved step, not from the one passed in.
  const leaf = resolveStructLeafStep(step);
  // Such a step has a length as well, which says nothing.
  const length = isOpenDurationStep(leaf.openDuration)
    ? t('native.n424a8f82124a')
    : fmtStepLength(leaf, measures.primaryLengthMetric);
  const targets = fmtStepTargets(
    leaf,
    measures.primaryIntensityMetric,
    measures.intensityThresholds,
  );
  const text = [styles.text, { color: theme.textSecondary }];
  // The margins name a fixed side, so the side is picked by the text's alignment, and the inset
  // falls where the lines begin.
  const inset = nested && (textAlign === 'right' ? styles.fromRight : styles.fromLeft);
  return (
    <View style={[styles.item, inset, { borderBottomColor: theme.dividerSoft }]}>
      <DataText style={[styles.name, { color: theme.textPrimary }]}>
        {leaf.name || t('native.n16a32f4c2f59')}
      </DataText>
      {length !== '' && <DataText style={text}>{length}</DataText>}
      {targets !== '' && <DataText style={[text, styles.targets]}>{targets}</DataText>}
    </View>
  );
}

/**
 * Targets are written from left to right in every language, so that a range such as 90–100 keeps
 * its lower number first.
 */
const styles = StyleSheet.create({
  item: { gap: 2, paddingVertical: 8, borderBottomWidth: 1 },
  fromLeft: { marginLeft: 12 },
  fromRight: { marginRight: 12 },
  name: { fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 21 },
  text: { fontSize: 12, lineHeight: 19 },
  targets: { writingDirection: 'ltr' },
  repeat: { marginTop: 10, fontFamily: xeltoFonts.bold, fontSize: 12, lineHeight: 19 },
});
