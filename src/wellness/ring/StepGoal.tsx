/*
 * Shows the day's steps against the goal and lets the wearer change that goal. Whether the field
 * is open depends on `text` alone: undefined shows the button, and a string, even an empty one,
 * shows the field. Typed text is reduced to digits, checked as a number and handed to `save`; the
 * field closes only when that reports success.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DataText } from '#/design/text/DataText';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { isStepGoal } from '#/devices/connections/provider/ringStorage';
import { foldDigits } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';

/**
 * Applied after everything but digits is gone, so "100,000" keeps all six of them. Cutting first
 * would leave "100,00" and make it 10000.
 */
const LONGEST = 6;

/** The digits of what was typed or pasted, such as "100,000". */
export const typedSteps = (text: string): string =>
  foldDigits(text).replace(/\D/g, '').slice(0, LONGEST);

interface StepGoalProps {
  /**
   * Null where no goal is set; the field then opens empty and no progress is shown.
   */
  goal: number | null;
  /** The steps of the day that is shown; nothing where there are none. */
  steps?: number;
  /**
   * Resolves to false when the goal wasn't stored. A rejection is treated the same way.
   */
  save: (steps: number) => Promise<boolean>;
}

/** How far the day's steps have come, and the goal to change. */
export function StepGoal({ goal, steps, save }: StepGoalProps) {
  /** What is being typed. */
  const [text, setText] = useState<string>();
  const [saving, setSaving] = useState(false);
  const [failed, setFailed] = useState(false);
  // An empty field gives 0 and a closed one NaN. The save button, which is there only while the
  // field is open, checks this number before it can be pressed.
  const wanted = Number(text);

  // The field and the button are locked while the save runs, so `wanted` is still what the field
  // shows when the result arrives. A failure leaves the text in place for another try, and its
  // message stays until a later save succeeds.
  const updateGoal = async () => {
    setSaving(true);
    const saved = await save(wanted).catch(() => false);
    setSaving(false);
    setFailed(!saved);
    if (saved) setText(undefined);
  };

  // The steps are compared with undefined and not tested for truth, so a day with 0 steps still
  // gets its bar. The button fills the field with the present goal, which makes a small change
  // quick.
  return (
    <View style={styles.goal}>
      {goal !== null && steps !== undefined && <Progress goal={goal} steps={steps} />}
      {text === undefined ? (
        <DSButton
          variant="secondary"
          size="sm"
          label={t('ringHistory.setGoal')}
          onPress={() => setText(goal === null ? '' : String(goal))}
        />
      ) : (
        <>
          <DSInput
            label={t('ringHistory.goal')}
            keyboardType="number-pad"
            value={text}
            editable={!saving}
            onChangeText={(typed) => setText(typedSteps(typed))}
            state={failed ? 'error' : undefined}
            help={failed ? t('ringHistory.goalError') : undefined}
          />
          <DSButton
            size="sm"
            label={t('ringHistory.saveGoal')}
            disabled={!isStepGoal(wanted) || saving}
            loading={saving}
            onPress={() => void updateGoal()}
          />
        </>
      )}
    </View>
  );
}

/**
 * Gives the progress as text and as a bar, which differ once the goal is passed.
 */
function Progress({ goal, steps }: { goal: number; steps: number }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // The goal is the divisor and must be above zero; the save button stays locked for a 0.
  const percent = Math.round((steps / goal) * 100);
  // With 13,000 steps of 10,000 the text says 130%, while the bar and the value for screen readers
  // stop at 100.
  const filled = Math.min(100, percent);
  return (
    <>
      <DataText style={[styles.text, { color: theme.text }]}>
        {[
          t('ringHistory.goal'),
          [steps, goal].map((count) => formatMeasure(count)).join(' / '),
          `${percent}%`,
        ].join(' · ')}
      </DataText>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={t('ringHistory.goal')}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={filled}
        style={[
          styles.track,
          {
            backgroundColor: theme.surfaceSunken,
            alignItems: isRtl ? 'flex-end' : 'flex-start',
          },
        ]}
      >
        <View style={[styles.fill, { width: `${filled}%` }]} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  goal: { gap: 10 },
  text: { fontSize: 14, lineHeight: 23 },
  track: { height: 7, borderRadius: 4, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 4, backgroundColor: brandAction.background },
});
