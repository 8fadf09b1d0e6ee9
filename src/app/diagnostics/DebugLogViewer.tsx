/*
 * Shows the logger's entries in a modal, narrowed by level and search text, with buttons to copy
 * and to clear them. Viewer holds the list as it was last read and reads it anew on a timer; the
 * filter is applied while drawing, so a new level or search acts at once on the entries at hand.
 * Copying and clearing go to the logger itself and ignore the filter.
 */
import { useEffect, useRef, useState } from 'react';
import { FlatList, Platform, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DebugLogger, type LogEntry } from '#/backend/services/logger';
import { PressTarget } from '#/design/motion/PressTarget';
import { AppModal } from '#/design/sheets/AppModal';
import { DataTextInput } from '#/design/text/DataTextInput';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { copyText } from '#/platform/clipboard';
import { ALL_LEVELS, filterLogs, type LevelLook, levelLooks, lookOf, shortTs } from './logRows';

/**
 * The list is polled, so a new entry may take up to about 1.5 seconds to appear.
 */
const REFRESH_MS = 1500;
const COPIED_MS = 2000;

/**
 * The chips in their order: first the one for all levels, with the look that lookOf gives for an
 * unknown level's empty name, then the known levels as levelLooks lists them.
 */
const levels: [string, LevelLook][] = [[ALL_LEVELS, lookOf('')], ...Object.entries(levelLooks)];

interface DebugLogViewerProps {
  visible: boolean;
  onClose: () => void;
}

/** For whoever looks into a fault on the phone itself: the latest errors, as the logger has them. */
export function DebugLogViewer({ visible, onClose }: DebugLogViewerProps) {
  return (
    <AppModal visible={visible} animationType="slide" onRequestClose={onClose}>
      <Viewer onClose={onClose} />
    </AppModal>
  );
}

function Viewer({ onClose }: { onClose: () => void }) {
  const theme = useXeltoTheme();
  const { top, bottom } = useSafeAreaInsets();
  // The function itself is passed, so React calls it for the first draw only. It is called without
  // its object here, so getLogs must not rely on "this".
  const [entries, setEntries] = useState(DebugLogger.getLogs);
  const [level, setLevel] = useState(ALL_LEVELS);
  const [search, setSearch] = useState('');
  // React compares the old and new state by identity: the rows change only if getLogs answers with
  // another array than before.
  const refresh = () => setEntries(DebugLogger.getLogs());

  // Without the cleanup the timer would go on reading the log after the viewer is gone.
  useEffect(() => {
    const timer = setInterval(() => setEntries(DebugLogger.getLogs()), REFRESH_MS);
    return () => clearInterval(timer);
  }, []);

  // Worked out anew at each draw and not kept in state, so it can't fall behind the entries. With
  // 200 entries of which 12 match, the title says (12/200).
  const shown = filterLogs(entries, level, search);
  return (
    <View
      style={[
        styles.page,
        { backgroundColor: theme.surface, paddingTop: top, paddingBottom: bottom },
      ]}
    >
      <View style={styles.header}>
        <Text accessibilityRole="header" style={[styles.title, { color: theme.text }]}>
          {`🔍 Debug Logs (${shown.length}/${entries.length})`}
        </Text>
        <CopyButton />
        <HeaderButton
          title="Clear"
          colour="#c62828"
          text="#fff"
          onPress={() => {
            // Clears first and reads afterwards. Without the refresh the old rows would stay until
            // the timer's next turn.
            DebugLogger.clearLogs();
            refresh();
          }}
        />
        <HeaderButton
          title="✕"
          label="Close"
          colour={theme.control}
          text={theme.text}
          onPress={onClose}
        />
      </View>
      <DataTextInput
        losesNothing
        value={search}
        onChangeText={setSearch}
        placeholder={t('logViewer.search')}
        placeholderTextColor={theme.textSubtle}
        autoCapitalize="none"
        autoCorrect={false}
        style={[styles.search, { color: theme.text, backgroundColor: theme.surfaceSunken }]}
      />
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.chips}
        contentContainerStyle={styles.chipRow}
      >
        {levels.map(([name, look]) => {
          // The chosen chip takes the accent colours; the others wear the colours of their level's
          // rows and a thin border, and so serve as a key to the list.
          const selected = name === level;
          return (
            <PressTarget
              key={name}
              selected={selected}
              hitSlop={8}
              onPress={() => setLevel(name)}
              style={[
                styles.chip,
                selected
                  ? { backgroundColor: theme.accentSoft }
                  : { backgroundColor: look.row, borderWidth: StyleSheet.hairlineWidth },
              ]}
            >
              <Text style={[styles.chipText, { color: selected ? theme.accentText : look.text }]}>
                {name === ALL_LEVELS ? t('logViewer.all') : look.label}
              </Text>
            </PressTarget>
          );
        })}
      </ScrollView>
      <FlatList
        data={shown}
        keyExtractor={(entry) => String(entry.id)}
        renderItem={({ item }) => <LogRow entry={item} />}
        initialNumToRender={30}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={shown.length === 0 && styles.empty}
        ListEmptyComponent={<Text style={{ color: theme.textSubtle }}>{t('logViewer.empty')}</Text>}
      />
    </View>
  );
}

/**
 * Copies what the logger exports, then says so on the button for two seconds.
 */
function CopyButton() {
  const theme = useXeltoTheme();
  const [copied, setCopied] = useState(false);
  // Kept in a ref, as a change of timer needs no new draw. It is undefined until the first copy,
  // which clearTimeout accepts.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The inner function runs at unmount and reads the ref only then, so it stops the latest timer.
  useEffect(() => () => clearTimeout(timer.current), []);

  const copy = () =>
    copyText(DebugLogger.exportLogsText()).then(
      () => {
        setCopied(true);
        // A second copy starts the two seconds afresh. With copies done at 0 and 1500 ms the
        // button changes back at 3500 ms; the first timer would have ended it at 2000.
        clearTimeout(timer.current);
        timer.current = setTimeout(() => setCopied(false), COPIED_MS);
      },
      // A browser may forbid it: the button then simply doesn't say that it copied.
      () => undefined,
    );
  return (
    <HeaderButton
      title={copied ? '✓ Copied' : 'Copy All'}
      colour={copied ? theme.accentSoft : theme.control}
      text={theme.text}
      onPress={() => void copy()}
    />
  );
}

interface HeaderButtonProps {
  title: string;
  colour: string;
  text: string;
  /**
   * What a screen reader says in place of the title, needed where that is only a sign: "✕" is read
   * as "Close". Without it the title speaks for itself.
   */
  label?: string;
  onPress: () => void;
}

function HeaderButton({ title, colour, text, label, onPress }: HeaderButtonProps) {
  return (
    <PressTarget
      accessibilityLabel={label}
      hitSlop={8}
      onPress={onPress}
      style={[styles.button, { backgroundColor: colour }]}
    >
      <Text style={[styles.buttonText, { color: text }]}>{title}</Text>
    </PressTarget>
  );
}

/**
 * Pressing a row shows the whole message, and below it the entry's data if there is any. Rows are
 * keyed by the entry's id, so an open row stays with its entry when a refresh shifts the list.
 * Being the row's own state, it is lost when the list unmounts a row that is scrolled far away.
 */
function LogRow({ entry }: { entry: LogEntry }) {
  const [open, setOpen] = useState(false);
  const look = lookOf(entry.level);
  return (
    <PressTarget
      expanded={open}
      onPress={() => setOpen(!open)}
      style={[styles.row, { backgroundColor: look.row }]}
    >
      <View style={styles.line}>
        <Text style={[styles.mono, styles.time]}>{shortTs(entry.ts)}</Text>
        <Text style={[styles.mono, styles.level, { color: look.text }]}>{look.label}</Text>
        <Text numberOfLines={1} style={[styles.mono, styles.tag]}>{`[${entry.tag}]`}</Text>
        <Text numberOfLines={open ? undefined : 1} style={[styles.mono, styles.message]}>
          {entry.message}
        </Text>
      </View>
      {open && entry.data !== undefined && (
        <ScrollView horizontal style={styles.data}>
          <Text selectable style={[styles.mono, styles.dataText]}>
            {entry.data}
          </Text>
        </ScrollView>
      )}
    </PressTarget>
  );
}

/**
 * iOS has no font by the name "monospace", so it gets one of its own fixed-width fonts.
 */
const monospace = Platform.select({ ios: 'Menlo', default: 'monospace' });

/**
 * Where styles are combined, the later one wins: "time" and "level" bring the 11 of "mono" down to
 * 10. The fixed widths line the columns up from row to row: 10 of padding, then 84, 42 and 74 with
 * gaps of 6, put the start of each message at 228. The chips set flexGrow to 0 because a
 * ScrollView otherwise grows and would take height from the list. "empty" does grow, so that its
 * text can sit in the middle.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12 },
  title: { flex: 1, fontSize: 15, fontWeight: 'bold' },
  button: { minHeight: 36, paddingHorizontal: 12, borderRadius: 8 },
  buttonText: { fontSize: 12, fontWeight: 'bold' },
  search: {
    minHeight: 44,
    marginHorizontal: 12,
    paddingHorizontal: 12,
    borderRadius: 10,
    fontFamily: monospace,
    fontSize: 13,
  },
  chips: { flexGrow: 0 },
  chipRow: { gap: 6, padding: 12 },
  chip: { minHeight: 32, paddingHorizontal: 10, borderRadius: 16, borderColor: '#00000033' },
  chipText: { fontSize: 11, fontWeight: 'bold' },
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  row: {
    minHeight: 32,
    alignItems: 'stretch',
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: '#00000022',
    borderRadius: 0,
  },
  line: { flexDirection: 'row', gap: 6 },
  mono: { color: '#222', fontFamily: monospace, fontSize: 11 },
  time: { width: 84, color: '#666', fontSize: 10 },
  level: { width: 42, fontSize: 10, fontWeight: 'bold' },
  tag: { width: 74 },
  message: { flex: 1 },
  data: { marginTop: 6, padding: 8, borderRadius: 6, backgroundColor: '#FFFFFF99' },
  dataText: { fontSize: 10 },
});
