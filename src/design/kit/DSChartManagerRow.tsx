/*
 * Draws one row of a list of charts: a drag handle, a thumbnail, the name and description, and
 * buttons for settings and removal. The row keeps no state of its own. It reports what the user
 * does through callbacks, and the list tells it by `isDragging` when to fade.
 */
import { StyleSheet, View } from 'react-native';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { DSIconButton } from '../controls/DSIconButton';
import { PressTarget } from '../motion/PressTarget';
import { NmView } from '../surfaces/NmView';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { DSChartThumb } from './DSChartThumb';

interface DSChartManagerRowProps {
  name: string;
  description: string;
  chartType: string;
  color: string;
  /** Begins to drag the row, from the list that holds it. */
  drag: () => void;
  /**
   * Only fades the row to 0.35; moving it is left to the list.
   */
  isDragging: boolean;
  onConfigure: () => void;
  onDelete: () => void;
  theme?: ThemeName;
}

/** One of the user's charts in a list that can be put into another order. */
export function DSChartManagerRow({
  name,
  description,
  chartType,
  color,
  drag,
  isDragging,
  onConfigure,
  onDelete,
  theme: themeName,
}: DSChartManagerRowProps) {
  // Its name is passed to each surface and button by hand, since no provider is set up here. A
  // part added to the row that draws by theme needs it too, or a `theme` given to the row won't
  // reach it.
  const theme = useXeltoTheme(themeName);
  // Puts the chart's name behind the action, so that a screen reader can tell the same button in
  // different rows apart. The key type limits `key` to texts below `dsControls`.
  const labelled = (key: KeyBelow<'dsControls'>) => `${t(`dsControls.${key}`)} ${name}`;
  const button = {
    size: 'sm',
    variant: 'neutral',
    theme: theme.name,
    style: styles.action,
  } as const;
  // The handle starts the drag after it has been held for 80 ms, so a brief tap on it does
  // nothing.
  return (
    <View style={[styles.outer, isDragging && styles.dragged]}>
      <NmView theme={theme.name} innerStyle={styles.row}>
        <PressTarget
          accessibilityLabel={labelled('reorderChart')}
          delayLongPress={80}
          onLongPress={drag}
          hitSlop={{ top: 10, bottom: 10, left: 4, right: 4 }}
          style={styles.handle}
        >
          {HANDLE_BARS.map((bar) => (
            <View key={bar} style={[styles.handleBar, { backgroundColor: theme.textSubtle }]} />
          ))}
        </PressTarget>
        <NmView
          variant="inset"
          borderRadius={14}
          theme={theme.name}
          style={styles.thumb}
          innerStyle={styles.thumbContent}
        >
          <DSChartThumb chartType={chartType} color={color} />
        </NmView>
        <View style={styles.texts}>
          <DataText
            numberOfLines={1}
            style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {name}
          </DataText>
          <DataText numberOfLines={2} style={[styles.description, { color: theme.textSubtle }]}>
            {description}
          </DataText>
        </View>
        <View style={styles.actions}>
          <DSIconButton
            {...button}
            accessibilityLabel={labelled('chartSettings')}
            icon={<Icon name="ion/settings-outline" size={15} color={theme.textMuted} />}
            onPress={onConfigure}
          />
          <DSIconButton
            {...button}
            accessibilityLabel={labelled('removeChart')}
            icon={<Icon name="ion/remove-outline" size={16} color={theme.errorText} />}
            onPress={onDelete}
          />
        </View>
      </NmView>
    </View>
  );
}

/**
 * The numbers serve only as keys, and their count is the number of bars. Three bars of 2, two gaps
 * of 3.5 and a padding of 8 at both ends make the handle 29 high; the hit slop of 10 above and
 * below brings its touch area to 49.
 */
const HANDLE_BARS = [1, 2, 3];

/**
 * `minWidth: 0` with `flex: 1` lets the texts become narrower than their content, so a long name
 * is cut off instead of pushing the buttons out of the row.
 */
const styles = StyleSheet.create({
  outer: { marginBottom: 10 },
  dragged: { opacity: 0.35 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingLeft: 4,
    paddingRight: 12,
  },
  handle: { gap: 3.5, paddingHorizontal: 6, paddingVertical: 8 },
  handleBar: { width: 16, height: 2, borderRadius: 2 },
  thumb: { flexShrink: 0, width: 48, height: 48 },
  thumbContent: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 14, fontWeight: '700' },
  description: { fontSize: 11 },
  /** The touch areas reach into the gaps. */
  action: { margin: -6 },
  actions: { flexShrink: 0, flexDirection: 'row', gap: 6 },
});
