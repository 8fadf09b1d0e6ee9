/*
 * Lists check-ins in a bottom sheet that its parent opens and closes through visible and onClose.
 * The records pass through lastMonth before they reach the list, and a CheckinSummary draws each
 * row. One note, worded by state, stands in for an empty list or, after a failed load, above the
 * records that are still held.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { lastMonth } from '../trend/trendData';
import type { DailyCheckinRecord, DailyCheckinView } from '../types';
import { CheckinSummary } from './CheckinSummary';

interface HistoryProps {
  records: readonly DailyCheckinRecord[];
  /**
   * Left out, it counts as 'loaded', so an empty list then shows the text under 'empty'.
   */
  state?: DailyCheckinView['historyState'];
  visible: boolean;
  onClose: () => void;
}

/**
 * Each value completes a key that begins with "dailyCheckin.". A state added to historyState needs
 * an entry here, as notes[state] is looked up without a fallback.
 */
const notes = {
  loading: 'entry.historyLoading',
  failed: 'entry.historyError',
  loaded: 'empty',
} as const;

/** Earlier check-ins in a sheet. */
export function History({ records, state = 'loaded', visible, onClose }: HistoryProps) {
  const theme = useXeltoTheme();
  // The bottom inset is added to the list's own padding of 20, so that the last row can be
  // scrolled clear of the system's bar: an inset of 34 gives 54.
  const insets = useSafeAreaInsets();
  const note = (
    <DataText kind="large" tone="muted" style={styles.note}>
      {t(`dailyCheckin.${notes[state]}`)}
    </DataText>
  );
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      style={styles.sheet}
      closeLabel={null}
      onRequestClose={onClose}
    >
      <View style={[styles.panel, { backgroundColor: theme.surface }]}>
        <Row style={styles.head}>
          <Heading style={styles.title}>{t('dailyCheckin.history')}</Heading>
          <DSButton variant="ghost" size="sm" label={t('dailyCheckin.close')} onPress={onClose} />
        </Row>
        <FlatList
          data={lastMonth(records)}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <CheckinSummary record={item} />}
          ItemSeparatorComponent={() => (
            <View style={[styles.line, { backgroundColor: theme.textMuted }]} />
          )}
          ListHeaderComponent={records.length > 0 && state === 'failed' ? note : undefined}
          ListEmptyComponent={note}
          contentContainerStyle={{ padding: 20, paddingBottom: insets.bottom + 20 }}
        />
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  sheet: { maxHeight: '90%' },
  panel: { flexShrink: 1, minHeight: 0 },
  head: { justifyContent: 'space-between', paddingHorizontal: 20, paddingTop: 14 },
  title: { flexShrink: 1, fontSize: 16, lineHeight: 26 },
  line: { opacity: 0.4, height: StyleSheet.hairlineWidth, marginVertical: 14 },
  note: { paddingVertical: 20, textAlign: 'center' },
});
