import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSInput } from '#/design/controls/DSInput';
import { NumberField } from '#/design/controls/NumberField';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING, optionDisplayName } from '#/locale/digits';
import { useLocale } from '#/locale/useLocale';
import { choicesOf, type MetricRow, takesNumber } from './metricValues';

interface MetricCardProps {
  metric: MetricRow;
  label: string;
  /** What is stored or was typed, empty where there is nothing. */
  value: string;
  /** Gets the metric's id. Without it the value can only be read. */
  onEnter?: (id: number, value: string | number) => void;
  /** Sunken, as for a metric that a set doesn't hold. */
  muted?: boolean;
}

/** One metric with its value, or with a field or choices for it. Typing draws no other card anew. */
export const MetricCard = memo(({ muted = false, ...row }: MetricCardProps) => {
  const theme = useXeltoTheme();
  const backgroundColor = muted ? theme.surfaceSunken : theme.surfaceRaised;
  const { metric, label, onEnter } = row;
  const stacked = onEnter && !takesNumber(metric);
  const name = (
    <DataText
      style={[
        styles.label,
        !stacked && styles.grown,
        { color: muted ? theme.textMuted : theme.text },
      ]}
    >
      {label}
    </DataText>
  );
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor }]}>
      {stacked ? (
        <View style={styles.stack}>
          {name}
          <Value {...row} />
        </View>
      ) : (
        <Row style={styles.row}>
          {name}
          <Value {...row} />
        </Row>
      )}
    </DSGlassSurface>
  );
});

function Value({ metric, label, value, onEnter }: MetricCardProps) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const choices = choicesOf(metric);
  if (!onEnter) {
    const chosen = choices.find(({ id }) => String(id) === value);
    const shown = choices.length > 0 ? optionDisplayName(chosen, locale) : value;
    const color = shown ? theme.accentText : theme.textMuted;
    return (
      <DataText selectable style={[styles.value, { color, fontFamily: theme.fontBold }]}>
        {shown || MISSING}
      </DataText>
    );
  }
  const enter = (entered: string | number) => onEnter(metric.metric_type_id, entered);
  if (choices.length > 0) {
    return (
      <Row accessibilityRole="radiogroup" accessibilityLabel={label} style={styles.choices}>
        {choices.map((choice) => (
          <DSFilterChip
            key={choice.id}
            accessibilityRole="radio"
            label={optionDisplayName(choice, locale)}
            active={String(choice.id) === value}
            onPress={() => enter(choice.id)}
          />
        ))}
      </Row>
    );
  }
  const field = {
    size: 'sm',
    placeholder: MISSING,
    accessibilityLabel: label,
    value,
    onChangeText: enter,
  } as const;
  if (!takesNumber(metric)) return <DSInput {...field} />;
  const keyboard = metric.data_type === 'number' ? {} : ({ keyboardType: 'default' } as const);
  return <NumberField signed {...keyboard} {...field} containerStyle={styles.number} />;
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 14, paddingVertical: 10, borderRadius: 18 },
  stack: { gap: 10 },
  row: { minHeight: 44, gap: 12 },
  label: { fontSize: 14, lineHeight: 22 },
  grown: { flex: 1, minWidth: 0 },
  // A long text leaves the label its room.
  value: { flexShrink: 1, maxWidth: '65%', fontSize: 20, lineHeight: 30 },
  choices: { flexWrap: 'wrap', gap: 8 },
  number: { width: 140 },
});
