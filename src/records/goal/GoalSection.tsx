/*
 * Shows how far the best value is from a goal and lets the athlete set, change or remove that
 * goal. The stored goal comes from `useRecordGoal`; where there is none, a suggestion worked out
 * from the value takes its place as the target. Typed text is parsed before it is saved, and the
 * field closes once saving has succeeded. The same target feeds the progress box and the text that
 * the field opens with.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { type RecordMetric, recordUnit, recordValueText } from '../query/values';
import { asShown, parseRecordGoal, recordGoalProgress, suggestedRecordGoal } from './goalRules';
import { useRecordGoal } from './useRecordGoal';

interface GoalSectionProps {
  metric: RecordMetric;
  value: number;
  storageKey: string;
}

/**
 * Shown in an empty field. Heart rate has no example, so its field has no placeholder.
 */
const EXAMPLES: Partial<Record<RecordMetric, string>> = { pace: '5:00', wkg: '4.50', power: '330' };

/** The goal beyond the best record: the athlete's own, or one that is suggested. */
export function GoalSection({ metric, value, storageKey }: GoalSectionProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  // The goal has three states: undefined until it is known, null when none is set, otherwise a
  // number.
  const { goal, saving, save } = useRecordGoal(storageKey);
  // One state does two jobs: undefined means that the field is closed, while an empty string is an
  // open field with nothing in it. Testing for a falsy value would close the field as soon as the
  // user clears it.
  const [typed, setTyped] = useState<string>();
  const [message, setMessage] = useState('');
  const { navigation } = useScreen<'records'>();
  const editing = typed !== undefined;
  const suggestion = suggestedRecordGoal(value, metric);
  // A stored goal comes before the suggestion. Both can be null, and then the field opens empty
  // and the progress box asks for a goal.
  const target = goal ?? suggestion;
  // Fields take no separators.
  const shown = target === null ? '' : recordValueText(target, metric).replaceAll(',', '');
  // An opened field whose text is still the one it started with doesn't count as a change. The
  // call stands before the early return below, since hooks must run in the same order on each
  // render.
  useUnsavedChanges(navigation, editing && typed !== shown, { ofAthlete: true, ofTab: true });
  // Nothing is drawn until the goal is known, or a suggestion could flash up in front of an
  // athlete who has a goal.
  if (goal === undefined) return null;

  const small = [styles.small, { color: theme.textMuted, textAlign }];
  // Closing throws the typed text away, and opening starts again from the current target. Either
  // way an old error message goes.
  const toggle = () => {
    setTyped(editing ? undefined : shown);
    setMessage('');
  };
  // Saves a number, or null to remove the goal. If saving fails, an open field stays open with its
  // text, so the user can try again without typing it anew.
  const keep = async (next: number | null) => {
    setMessage('');
    if (await save(next)) setTyped(undefined);
    else setMessage(t('recordGoal.notSaved'));
  };
  // Text that can't be parsed gives null, and it must stop here: passed on to `keep`, null would
  // remove the goal. The message differs for pace, which is written like 5:00.
  const submit = () => {
    const next = parseRecordGoal(typed ?? '', metric);
    if (next !== null) void keep(next);
    else setMessage(t(metric === 'pace' ? 'recordGoal.wrongPace' : 'recordGoal.wrongNumber'));
  };
  const change = goal === null ? 'recordGoal.editSuggestion' : 'recordGoal.edit';
  // The buttons for saving and for taking the suggestion change their label while a save runs.
  const saveLabel = (key: TextKey) => t(saving ? 'recordGoal.saving' : key);

  // While a save runs, the toggle, the field and the buttons are all disabled, so no second save
  // can start from here and the text can't change under the first. The button that takes the
  // suggestion gives way to the field during editing, and the one that removes a goal needs a
  // stored goal.
  return (
    <View style={styles.section}>
      <Row style={styles.heading}>
        <ChartText
          accessibilityRole="header"
          style={[styles.title, { color: theme.text, textAlign }]}
        >
          {t(goal === null ? 'recordGoal.suggested' : 'recordGoal.next')}
        </ChartText>
        <PressTarget disabled={saving} expanded={editing} onPress={toggle}>
          <ChartText kind="mediumTight" tone="accent" bold>
            {t(editing ? 'recordGoal.close' : change)}
          </ChartText>
        </PressTarget>
      </Row>
      <Progress metric={metric} value={value} target={target} />
      {goal === null && suggestion !== null && (
        <>
          <ChartText style={small}>{t('recordGoal.suggestion')}</ChartText>
          {!editing && (
            <DSButton
              variant="secondary"
              disabled={saving}
              label={saveLabel('recordGoal.use')}
              onPress={() => void keep(suggestion)}
            />
          )}
        </>
      )}
      {editing && (
        <>
          <DSInput
            accessibilityLabel={t('recordGoal.value')}
            value={typed}
            onChangeText={setTyped}
            placeholder={EXAMPLES[metric]}
            keyboardType={metric === 'pace' ? 'default' : 'decimal-pad'}
            editable={!saving}
            rtl={false}
          />
          <Row style={styles.buttons}>
            <DSButton
              style={styles.button}
              disabled={saving}
              label={saveLabel('recordGoal.save')}
              onPress={submit}
            />
            {goal !== null && (
              <DSButton
                style={styles.button}
                variant="neutral"
                disabled={saving}
                label={t('recordGoal.remove')}
                onPress={() => void keep(null)}
              />
            )}
          </Row>
        </>
      )}
      {message !== '' && (
        <ChartText accessibilityRole="alert" style={[small, { color: theme.errorText }]}>
          {message}
        </ChartText>
      )}
    </View>
  );
}

interface ProgressProps {
  metric: RecordMetric;
  value: number;
  target: number | null;
}

function remainingText(remaining: number, metric: RecordMetric): string {
  // Seconds are rounded up, so 2.3 left reads as 3 and a small rest such as 0.4 reads as 1, not as
  // nothing left.
  if (metric === 'pace') return t('recordGoal.leftPace', { seconds: Math.ceil(remaining) });
  const amount = `${recordValueText(remaining, metric)} ${recordUnit(metric)}`;
  return t('recordGoal.left', { amount });
}

/**
 * Draws the current value, the target and a bar between nothing and reached.
 */
function Progress({ metric, value, target }: ProgressProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const small = [styles.small, { color: theme.textMuted, textAlign }];
  // The value passes through `asShown` before it is measured against the target, while the figure
  // below gets it as it came and leaves the formatting to `recordValueText`.
  const progress =
    target === null ? null : recordGoalProgress(asShown(value, metric), target, metric);
  // Covers both a missing target and a progress that can't be worked out.
  if (!progress) return <ChartText style={small}>{t('recordGoal.choose')}</ChartText>;

  const withUnit = (shown: number | null) =>
    `${recordValueText(shown, metric)} ${recordUnit(metric)}`;
  const figure = (label: TextKey, shown: number | null, color: string) => (
    <View style={styles.figure}>
      <ChartText style={small}>{t(label)}</ChartText>
      <ChartText style={[styles.value, { color, textAlign }]}>{withUnit(shown)}</ChartText>
    </View>
  );
  // The fraction becomes a width, so 0.8 fills 80% of the bar. The bar hides its overflow, which
  // clips the fill to the rounded ends.
  return (
    <View
      style={[
        styles.progress,
        { backgroundColor: theme.accentSoft, borderColor: theme.accentBorder },
      ]}
    >
      <Row style={styles.figures}>
        {figure('recordGoal.current', value, theme.text)}
        <View style={[styles.divider, { backgroundColor: theme.accentBorder }]} />
        {figure('recordGoal.next', target, theme.accentText)}
      </Row>
      <Row style={[styles.bar, { backgroundColor: theme.accentBorder }]}>
        <View style={{ width: `${progress.fraction * 100}%`, backgroundColor: theme.accentText }} />
      </Row>
      <ChartText style={small}>
        {progress.achieved ? t('recordGoal.achieved') : remainingText(progress.remaining, metric)}
      </ChartText>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12, padding: 20 },
  heading: { flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  title: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 16, lineHeight: 26 },
  small: { fontSize: 12, lineHeight: 20 },
  progress: { gap: 10, padding: 14, borderWidth: 1, borderRadius: 16 },
  figures: { alignItems: 'stretch', gap: 14 },
  figure: { flex: 1, minWidth: 0 },
  value: { fontFamily: xeltoFonts.bold, fontSize: 17, lineHeight: 28 },
  divider: { width: 1 },
  bar: { alignItems: 'stretch', height: 7, borderRadius: 4, overflow: 'hidden' },
  buttons: { gap: 10 },
  button: { flex: 1 },
});
