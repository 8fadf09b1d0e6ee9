import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { compactDayText } from '#/locale/serverDay';
import { titleOf } from '../picker/workoutLine';
import type { BatchCandidate } from './candidates';

interface BatchCompareCandidateListProps {
  /** Those to show now. */
  items: readonly BatchCandidate[];
  selectedIds: ReadonlySet<number>;
  selectionFull: boolean;
  onToggle: (candidate: BatchCandidate) => void;
}

/** The workouts that can be compared, each with a box to tick. */
export function BatchCompareCandidateList({
  items,
  selectedIds,
  selectionFull,
  onToggle,
}: BatchCompareCandidateListProps) {
  return (
    <View>
      {items.map((item) => {
        const selected = selectedIds.has(item.id);
        return (
          <Candidate
            key={item.id}
            item={item}
            selected={selected}
            disabled={selectionFull && !selected}
            onPress={() => onToggle(item)}
          />
        );
      })}
    </View>
  );
}

interface CandidateProps {
  item: BatchCandidate;
  selected: boolean;
  disabled: boolean;
  onPress: () => void;
}

function Candidate({ item, selected, disabled, onPress }: CandidateProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const title = titleOf(item);
  const date = compactDayText(item.workout_day);
  const box = selected
    ? { backgroundColor: theme.accentSoft, borderColor: theme.accentText }
    : { borderColor: theme.textSubtle };
  return (
    <PressTarget
      accessibilityRole="checkbox"
      accessibilityLabel={[item.athleteName, title, date].join(', ')}
      checked={selected}
      disabled={disabled}
      onPress={onPress}
      style={[styles.item, { borderBottomColor: theme.hairline }, disabled && styles.disabled]}
    >
      <Row style={styles.row}>
        <View style={[styles.box, box]}>
          {selected && <Icon name="ion/checkmark" size={16} color={theme.accentText} />}
        </View>
        <View style={styles.texts}>
          <DataText numberOfLines={1} kind="mediumLoose" bold>
            {title}
          </DataText>
          <DataText numberOfLines={1} style={[styles.small, { color: theme.textMuted, textAlign }]}>
            {item.athleteName}
          </DataText>
        </View>
        <DataText style={[styles.small, { color: theme.textMuted }]}>{date}</DataText>
      </Row>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  item: { alignItems: 'stretch', paddingVertical: 8, borderBottomWidth: StyleSheet.hairlineWidth },
  disabled: { opacity: 0.45 },
  row: { gap: 12 },
  box: {
    width: 24,
    height: 24,
    borderWidth: 1.5,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, minWidth: 0 },
  small: { fontSize: 11, lineHeight: 18 },
});
