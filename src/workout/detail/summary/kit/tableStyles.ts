import { StyleSheet } from 'react-native';
import { xeltoFonts } from '#/design/theme/tokens';
import type { WorkoutSummaryTheme } from '#/design/theme/workoutSummary';

/** What the tables of the summary have in common. */
export const tableStyles = (theme: WorkoutSummaryTheme) =>
  StyleSheet.create({
    head: {
      paddingHorizontal: 12,
      paddingVertical: 9,
      gap: 6,
      backgroundColor: theme.tableHead,
      borderBottomWidth: 1,
      borderBottomColor: theme.divider,
    },
    headText: {
      fontFamily: xeltoFonts.bold,
      fontSize: 11,
      lineHeight: 17,
      textAlign: 'center',
      color: theme.textMuted,
    },
    row: { paddingHorizontal: 12, paddingVertical: 5, gap: 6 },
    divided: { borderBottomWidth: 1, borderBottomColor: theme.dividerSoft },
    cell: { flex: 1, minWidth: 0, alignItems: 'center' },
  });
