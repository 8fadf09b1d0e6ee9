/*
 * Draws a planned workout as a row of bars that scrolls sideways and keeps the current step near
 * the middle. The steps have one common width, from which both the scroll position and the list's
 * item layout are worked out, so these must use the same number. Bar heights are relative to the
 * highest target of the same metric. Before the start each step also tells its length; afterwards
 * the strip gets lower and may be packed more tightly.
 */
import { useEffect, useRef } from 'react';
import { FlatList, type FlatListInstance, StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { recorderDigits, recorderUnit } from '../display/format';
import { type RecorderTheme, useRecorderTheme } from '../display/recorderTheme';
import type { RecorderPreferences } from '../preferences/preferences';
import type { TargetMetric, WorkoutPlanStep } from '../types';
import { valueLabel } from './targetChart';

interface StepStripProps {
  steps: readonly WorkoutPlanStep[];
  /** The step in progress; their number once all are done. */
  current: number;
  /** The lengths of the steps are told until the recording starts. */
  started: boolean;
  width: number;
  preferences: RecorderPreferences;
}

/** The steps of the workout side by side, as high as their targets. */
export function StepStrip({ steps, current, started, width, preferences }: StepStripProps) {
  const theme = useRecorderTheme();
  const list = useRef<FlatListInstance>(null);
  const count = steps.length;
  // The steps share the width evenly but don't get narrower than 38, or 25 once started. In a
  // width of 360, 6 steps get 60 each; 20 steps would get 18, so they get 38 and the strip
  // scrolls. The inner maximum avoids a division by zero for a plan without steps.
  const length = Math.max(started ? 25 : 38, width / Math.max(1, count));
  // One scale for each metric, so watts are not measured against heartbeats. It starts at 1 and
  // not at 0, as the shares are divided by it, and open steps count as 0. With power targets of
  // 200 and 300 the shares are about 0.67 and 1.
  const highest = new Map<TargetMetric | null, number>();
  for (const { metric, high } of steps) {
    highest.set(metric, Math.max(highest.get(metric) ?? 1, high ?? 0));
  }
  useEffect(() => {
    // With all steps done there is none to show, and the strip stays where it is.
    if (current >= count) return;
    // The middle of the step in the middle of the strip.
    const offset = Math.max(0, length * (current + 0.5) - width / 2);
    // With steps of 38 in a width of 360, step 10 gives 38 × 10.5 − 180 = 219. The first steps
    // would give less than 0 and are held at the start.
    list.current?.scrollToOffset({ offset, animated: false });
  }, [current, count, length, width]);
  // The list doesn't draw its rows again for values it can't see, so what renderItem uses beside
  // the steps is named in extraData. The fixed item layout lets it jump to a step that hasn't been
  // drawn yet. The bar for scrolling appears only when the steps are more than 1 wider than the
  // strip, so rounding doesn't call it up.
  return (
    <FlatList
      ref={list}
      horizontal
      nestedScrollEnabled
      initialNumToRender={20}
      showsHorizontalScrollIndicator={length * count > width + 1}
      style={styles.strip}
      data={steps}
      extraData={[current, started, preferences, theme]}
      keyExtractor={(_, at) => String(at)}
      getItemLayout={(_, index) => ({ length, offset: length * index, index })}
      renderItem={({ item, index }) => (
        <Step
          step={item}
          at={index}
          current={current}
          started={started}
          length={length}
          share={(item.high ?? 0) / (highest.get(item.metric) ?? 1)}
          preferences={preferences}
          theme={theme}
        />
      )}
    />
  );
}

interface StepProps extends Omit<StepStripProps, 'steps' | 'width'> {
  step: WorkoutPlanStep;
  at: number;
  length: number;
  /** Of the highest target of its kind. */
  share: number;
  theme: RecorderTheme;
}

/**
 * Past steps are faded, the current one has the accent colour, a stronger border and a dot. Bars
 * run from 10 to 42 high: a share of 0.5 gives 26. An open step has no target to measure and gets
 * a fixed 20. The greater height before the start makes room for StepLength.
 */
function Step({ step, at, current, started, length, share, preferences, theme }: StepProps) {
  const { numberLanguage, unitLanguage } = preferences;
  const here = at === current;
  const target = recorderDigits(valueLabel(step.high, step), numberLanguage);
  // Read out as number, name and target, counted from 1 although the index starts at 0.
  const spoken = [
    recorderDigits(at + 1, numberLanguage),
    step.name,
    step.high === null ? t('recorder.open') : `${target} ${recorderUnit(step.unit, unitLanguage)}`,
  ];
  return (
    <View
      accessible
      accessibilityLabel={spoken.join(' · ')}
      style={[styles.step, { width: length, height: started ? 64 : 94 }]}
    >
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[styles.high, { color: theme.text }]}>
        {target}
      </DataText>
      <View
        style={[
          styles.bar,
          {
            height: step.high === null ? 20 : 10 + share * 32,
            opacity: at < current ? 0.4 : 1,
            backgroundColor: here ? theme.accent : theme.instrument,
            borderColor: here ? theme.text : theme.hairline,
            borderWidth: here ? 1.5 : 1,
          },
        ]}
      />
      {!started && <StepLength step={step} at={at} preferences={preferences} theme={theme} />}
      <View style={[styles.dot, here && { backgroundColor: theme.accentText }]} />
    </View>
  );
}

function StepLength({
  step: { duration, distance },
  at,
  preferences: { numberLanguage },
  theme,
}: Pick<StepProps, 'step' | 'at' | 'preferences' | 'theme'>) {
  // Rounded to two places and turned back into a number, which drops idle zeros: 90 s gives 1.5,
  // 300 s gives 5 and 100 s gives 1.67. Without a duration this stays empty.
  const minutes = duration && Number((duration / 60).toFixed(2));
  // Time comes before distance, and a step with neither is shown as open. Zero counts as absent in
  // both.
  const [amount, unit] = minutes
    ? [minutes, t('recorder.minutes')]
    : distance
      ? [distance, 'm']
      : [MISSING, t('recorder.open')];
  return (
    <View testID={`workout-block-minutes-${at}`} style={styles.length}>
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[styles.high, { color: theme.text }]}>
        {recorderDigits(amount, numberLanguage)}
      </DataText>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.unit, { color: theme.textSubtle }]}
      >
        {unit}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0 },
  step: { justifyContent: 'flex-end', alignItems: 'center', paddingHorizontal: 1.5 },
  high: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 11,
    lineHeight: 15,
    textAlign: 'center',
  },
  bar: { alignSelf: 'stretch', borderRadius: 4 },
  length: { alignSelf: 'stretch' },
  unit: { alignSelf: 'stretch', fontSize: 9, lineHeight: 13, textAlign: 'center' },
  dot: { width: 4, height: 4, marginTop: 2, borderRadius: 2 },
});
