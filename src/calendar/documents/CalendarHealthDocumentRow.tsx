/*
 * Draws one medical report in a day's list and holds the sheet with its details. A press sets the
 * local open state, which makes the sheet visible, and closing the sheet clears it. Long presses
 * and deletion are passed on to the caller, who has to take a deleted report out of the list,
 * since the row doesn't remove itself.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { HealthDocument } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';
import { ActivityCardSurface, CalendarAgendaSurface } from '../agenda/CardSurface';
import { healthDocumentTitle } from './documentTitle';
import { HealthDocumentDetailModal } from './HealthDocumentDetailModal';

interface CalendarHealthDocumentRowProps {
  doc: HealthDocument;
  /**
   * Colours the row alone: the sheet isn't given this and picks its theme without a name.
   */
  themeMode: ThemeName;
  /** The form of the agenda. */
  compact?: boolean;
  /**
   * Also run by the button with the dots, which is drawn just when this is given, so the same menu
   * can be reached by a plain press.
   */
  onLongPress?: () => void;
  /** After the document was deleted from its sheet, which offers that only with this. */
  onDeleted?: () => void;
}

/** A medical report of the day; a press shows what was read from it. */
export function CalendarHealthDocumentRow({
  doc,
  themeMode,
  compact = false,
  onLongPress,
  onDeleted,
}: CalendarHealthDocumentRowProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  const [open, setOpen] = useState(false);
  // Both surfaces take the same props, so the form changes the frame while the content below stays
  // one piece of code.
  const Surface = compact ? CalendarAgendaSurface : ActivityCardSurface;
  // Null when there is no positive count, which drops the line instead of announcing zero metrics.
  const count = positiveNumber(doc.saved_metrics_count);
  const small = [styles.small, { color: theme.textMuted }];
  // The count stands on a line of its own, so a leading "·" that its text may carry as a separator
  // is cut off. The button with the dots lies beside the main press target rather than inside it,
  // so pressing it doesn't open the sheet. The sheet stays mounted while it is closed and is told
  // by `visible` when to show.
  return (
    <View style={compact && styles.spaced}>
      <Surface theme={themeMode} style={[styles.card, row]}>
        <PressTarget
          onPress={() => setOpen(true)}
          onLongPress={onLongPress}
          style={({ pressed }) => [styles.main, row, pressed && styles.pressed]}
        >
          <Text aria-hidden style={styles.picture}>
            🩺
          </Text>
          <View style={styles.words}>
            <DataText
              numberOfLines={2}
              style={[styles.title, { fontFamily: theme.fontBold, color: theme.text }]}
            >
              {healthDocumentTitle(doc)}
            </DataText>
            {doc.original_filename && (
              <DataText numberOfLines={2} ellipsizeMode="middle" style={small}>
                {doc.original_filename}
              </DataText>
            )}
            {count !== null && (
              <DataText style={small}>
                {t('native.n0b9f4ffcc773', { p0: count })
                  .replace(/^\s*·\s*/, '')
                  .trim()}
              </DataText>
            )}
          </View>
        </PressTarget>
        {onLongPress && (
          <PressTarget
            accessibilityLabel={`${t('native.n739d6daf2013')}, ${healthDocumentTitle(doc)}`}
            hitSlop={8}
            onPress={onLongPress}
            style={styles.more}
          >
            <Icon name="ion/ellipsis-vertical" size={18} color={theme.textMuted} />
          </PressTarget>
        )}
      </Surface>
      <HealthDocumentDetailModal
        visible={open}
        doc={doc}
        onClose={() => setOpen(false)}
        onDeleted={onDeleted}
      />
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets the words shrink and be cut off, so a long file name doesn't
 * push the button out of the card.
 */
const styles = StyleSheet.create({
  spaced: { marginBottom: 8 },
  card: { alignItems: 'center' },
  main: { flex: 1, minWidth: 0, gap: 12, paddingHorizontal: 6 },
  pressed: { opacity: 0.85 },
  picture: { fontSize: 24 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 14 },
  small: { fontSize: 11 },
  more: { width: 40, minWidth: 40 },
});
