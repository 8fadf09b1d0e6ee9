/*
 * Lists the entries that match the search, under the headings of their groups. Each row has two
 * targets: its body opens the details, and the round button adds at once or, for types with
 * choices, opens the details too. The number of such charts on the dashboard decides between a
 * plus and a checkmark. The component keeps no state, so a finished addition shows when new
 * layoutItems arrive.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Copy } from '#/design/feature/Copy';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { DashboardItem } from '../layout/items';
import { ChartLibraryPreview } from './ChartLibraryPreview';
import { isFound, LIBRARY_GROUPS, type LibraryEntry, variantChoices } from './libraryTypes';

interface LibraryCatalogueProps {
  entries: readonly LibraryEntry[];
  /**
   * Used for counting alone: items are matched to an entry by type, whatever their setting.
   */
  layoutItems: readonly DashboardItem[];
  search: string;
  /** The template that a chart is being made from. */
  adding?: number;
  onOpen: (entry: LibraryEntry) => void;
  onAdd: (entry: LibraryEntry) => void;
}

/** All that can be added, by subject. */
export function LibraryCatalogue({ entries, layoutItems, search, ...row }: LibraryCatalogueProps) {
  const theme = useXeltoTheme();
  // A match in either the title or the description is enough.
  const found = entries.filter(({ title, description }) => isFound(search, title, description));
  if (found.length === 0) return <Copy muted>{t('charts.library.noMatch')}</Copy>;
  // The headings follow LIBRARY_GROUPS, while the entries below each keep the order in which they
  // came. The type serves as the key of a row, which relies on the catalogue having one entry for
  // each type.
  const groups = LIBRARY_GROUPS.map((group) => {
    const shown = found.filter((entry) => entry.group === group);
    // A group that the search has emptied loses its heading as well.
    if (shown.length === 0) return null;
    return (
      <View key={group} style={styles.group}>
        <Copy title>{t(`charts.library.groups.${group}`)}</Copy>
        {shown.map((entry) => (
          <Row
            key={entry.type}
            style={[styles.row, { backgroundColor: theme.surface, borderColor: theme.hairline }]}
          >
            <EntryRow
              {...row}
              entry={entry}
              count={layoutItems.filter(({ type }) => type === entry.type).length}
            />
          </Row>
        ))}
      </View>
    );
  });
  return <View style={styles.groups}>{groups}</View>;
}

interface EntryRowProps extends Pick<LibraryCatalogueProps, 'adding' | 'onOpen' | 'onAdd'> {
  /**
   * Its id decides whether the spinner can show: entries without a template have none and are left
   * out of that comparison.
   */
  entry: LibraryEntry;
  /** How many of them the dashboard has. */
  count: number;
}

/**
 * While any chart is being made, the round buttons of all rows are disabled, but just the row
 * whose id equals adding shows the spinner. The body of the row stays pressable, so details can be
 * read meanwhile.
 */
function EntryRow({ entry, count, adding, onOpen, onAdd }: EntryRowProps) {
  const theme = useXeltoTheme();
  const { row, textAlign } = useAppLayout();
  const { type, id, title, description } = entry;
  // Types with choices can be on the dashboard more than once, in different variants.
  const several = variantChoices(type).length > 0;
  // Only a type without choices is finished after one. A metrics_chart counted once gets a
  // disabled checkmark, whereas a periodic_chart counted three times keeps its plus.
  const done = count > 0 && !several;
  // This names the round button for screen readers and must agree with what its press does:
  // details where the press opens them, add where it adds directly.
  const action = done ? 'added' : several ? 'details' : 'add';
  // The colours follow the count and not done, so a type with choices looks added while its plus
  // still works.
  const face =
    count > 0
      ? { fill: theme.surfaceSunken, color: theme.accentText }
      : { fill: brandAction.background, color: brandAction.foreground };
  return (
    <>
      <PressTarget
        accessibilityLabel={`${t('charts.library.details')} · ${title}`}
        value={[description, count > 0 && t('charts.library.addedCount', { count })]}
        onPress={() => onOpen(entry)}
        style={[styles.entry, row]}
      >
        <ChartLibraryPreview type={type} />
        <View style={styles.texts}>
          <ChartText style={[styles.title, { color: theme.text, textAlign }]}>{title}</ChartText>
          <ChartText
            numberOfLines={2}
            style={[styles.description, { color: theme.textMuted, textAlign }]}
          >
            {description}
          </ChartText>
          {count > 0 && (
            <ChartText style={[styles.description, { color: theme.accentText, textAlign }]}>
              {t('charts.library.addedCount', { count })}
            </ChartText>
          )}
        </View>
      </PressTarget>
      <PressTarget
        accessibilityLabel={`${t(`charts.library.${action}`)} · ${title}`}
        disabled={adding !== undefined || done}
        onPress={() => (several ? onOpen(entry) : onAdd(entry))}
      >
        <View style={[styles.circle, { backgroundColor: face.fill }]}>
          {id !== undefined && adding === id ? (
            <ActivityIndicator size="small" color={face.color} />
          ) : (
            <Icon name={done ? 'ion/checkmark' : 'ion/add'} size={20} color={face.color} />
          )}
        </View>
      </PressTarget>
    </>
  );
}

const styles = StyleSheet.create({
  groups: { gap: 16 },
  group: { gap: 8 },
  row: { paddingHorizontal: 4, borderWidth: StyleSheet.hairlineWidth, borderRadius: 14 },
  entry: { flex: 1, justifyContent: 'flex-start', gap: 12, padding: 8 },
  texts: { flex: 1 },
  title: { fontSize: 14, lineHeight: 22, fontWeight: '700' },
  description: { fontSize: 11, lineHeight: 18 },
  circle: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
