/*
 * Shows who is being compared as a row of chips, and opens a sheet to change that. The choice
 * itself belongs to the parent: this code receives selected, and hands back a whole new set of ids
 * through onChange. A press in the sheet takes effect at once, so the chips and the chart behind
 * follow while it is still open. Kept here are just whether the sheet is open and what is typed in
 * its search.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { Icon } from '#/design/text/Icon';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { searchKey } from '#/locale/searchKey';
import { t } from '#/locale/translate';
import { trendColor } from './trendColors';
import { MOST_ATHLETES, toggledAthlete } from './trendFilters';
import type { TrendAthlete } from './useCoachPeakTrends';

interface TrendAthletesProps {
  roster: readonly TrendAthlete[];
  selected: readonly TrendAthlete[];
  /**
   * Gets the complete new choice, not the one id that changed, so the parent can store it as it
   * is.
   */
  onChange: (ids: ReadonlySet<number>) => void;
}

/** Who is compared, and the way to choose others. */
export function TrendAthletes({ roster, selected, onChange }: TrendAthletesProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // The sheet stays mounted and is told by this flag whether to show. The search text is state
  // inside it and is therefore still there at the next opening.
  const [open, setOpen] = useState(false);
  const label = t('peakTrends.choose');
  // Counts those shown against the limit, the same one that disables further rows in the sheet.
  const count = `${selected.length}/${MOST_ATHLETES}`;
  const face = { backgroundColor: theme.surfaceSunken };
  return (
    <Row style={styles.chosen}>
      <PressTarget
        hitSlop={{ top: 4, bottom: 4 }}
        onPress={() => setOpen(true)}
        style={[row, styles.chip, face]}
      >
        <Icon name="mci/account-multiple-plus-outline" size={18} color={theme.accentText} />
        <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
          {label}
        </DataText>
        <DataText style={[styles.name, { color: theme.textMuted }]}>{count}</DataText>
      </PressTarget>
      {selected.map(({ id, name }, position) => (
        <Row key={id} style={[styles.chip, face]}>
          <View style={[styles.dot, { backgroundColor: trendColor(theme.name, position) }]} />
          <DataText numberOfLines={1} style={[styles.name, { color: theme.text }]}>
            {name}
          </DataText>
        </Row>
      ))}
      <AthleteSheet
        roster={roster}
        onChange={onChange}
        visible={open}
        chosen={new Set(selected.map(({ id }) => id))}
        onClose={() => setOpen(false)}
      />
    </Row>
  );
}

interface AthleteSheetProps {
  visible: boolean;
  onClose: () => void;
  roster: readonly TrendAthlete[];
  /**
   * Made from selected, so the rows ticked are the athletes drawn, and a toggle starts from these.
   */
  chosen: ReadonlySet<number>;
  onChange: (ids: ReadonlySet<number>) => void;
}

/**
 * There is no draft to confirm or discard: the rows report through onChange directly, and the
 * button in the footer closes the sheet just as onClose does.
 */
function AthleteSheet({ visible, onClose, roster, chosen, onChange }: AthleteSheetProps) {
  const theme = useXeltoTheme();
  const [search, setSearch] = useState('');
  // Text and names go through the same searchKey, since keys can be compared with keys but not
  // with raw names. An empty key is contained in every name and so leaves the full roster.
  const wanted = searchKey(search);
  // Matches anywhere in the name, so "ann" also finds "joanna". The search narrows the rows, not
  // the choice: somebody chosen but filtered out stays chosen, because toggling works on chosen
  // and not on found.
  const found = roster.filter(({ name }) => searchKey(name).includes(wanted));
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      title={t('peakTrends.choose')}
      subtitle={t('peakTrends.chooseHelp')}
      footer={<DSButton label={t('peakTrends.show')} onPress={onClose} style={styles.show} />}
    >
      <DataTextInput
        losesNothing
        accessibilityLabel={t('peakTrends.search')}
        placeholder={t('peakTrends.searchName')}
        placeholderTextColor={theme.textSubtle}
        value={search}
        onChangeText={setSearch}
        style={[styles.search, { color: theme.text, backgroundColor: theme.surfaceSunken }]}
      />
      {found.map((athlete) => (
        <AthleteRow
          key={athlete.id}
          name={athlete.name}
          checked={chosen.has(athlete.id)}
          full={chosen.size >= MOST_ATHLETES}
          onPress={() => onChange(toggledAthlete(chosen, athlete.id))}
        />
      ))}
      {found.length === 0 && (
        <DataText style={[styles.nobody, { color: theme.textMuted }]}>
          {t('peakTrends.nobody')}
        </DataText>
      )}
    </DSBottomSheet>
  );
}

interface AthleteRowProps {
  name: string;
  checked: boolean;
  /** As many are chosen as can be read. */
  full: boolean;
  onPress: () => void;
}

function AthleteRow({ name, checked, full, onPress }: AthleteRowProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  // At the limit, unticked rows are blocked but ticked ones can still be pressed; otherwise a full
  // choice could not be changed. With the limit reached, one has to be taken out before another
  // goes in.
  const disabled = full && !checked;
  return (
    <PressTarget
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      checked={checked}
      disabled={disabled}
      onPress={onPress}
      style={[row, styles.athlete, disabled && styles.dimmed]}
    >
      <DataText style={[styles.athleteName, { color: theme.text, textAlign }]}>{name}</DataText>
      <Icon
        name={checked ? 'mci/checkbox-marked-circle' : 'mci/checkbox-blank-circle-outline'}
        size={22}
        color={checked ? HOME_THEME[theme.name].pink : theme.textSubtle}
      />
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  chosen: { flexWrap: 'wrap', gap: 8 },
  chip: { maxWidth: '100%', minHeight: 40, gap: 8, paddingHorizontal: 12, borderRadius: 12 },
  name: { flexShrink: 1, fontSize: 12 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  show: { flex: 1 },
  search: { minHeight: 46, marginBottom: 8, paddingHorizontal: 14, borderRadius: 12, fontSize: 14 },
  athlete: { alignSelf: 'stretch', justifyContent: 'space-between', gap: 12, paddingHorizontal: 4 },
  athleteName: { flex: 1, fontSize: 14 },
  dimmed: { opacity: 0.45 },
  nobody: { paddingVertical: 20, fontSize: 13, textAlign: 'center' },
});
