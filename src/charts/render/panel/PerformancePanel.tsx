/*
 * Shows the same header and chart either on the page or in a full screen, switched by one state.
 * The chart is mounted in one of the two places at a time, so what it keeps in its own state
 * starts over at each switch. The header on the page stays mounted throughout.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useAppLayout } from '#/design/layout';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { ChartIconButton } from '../card/ChartIconButton';
import { ChartName } from '../touch/chartName';
import { ChartFullScreen, TurnedScrollView } from './ChartFullScreen';

interface PerformancePanelProps {
  title: string;
  subtitle?: string;
  /** What the chart can be asked for, such as its settings. */
  actions?: ReactNode;
  /** A smaller title, and the actions behind a button unless they are `inlineActions`. */
  compactActions?: boolean;
  /**
   * Matters only together with `compactActions`: it keeps the small title but leaves the actions
   * in the row.
   */
  inlineActions?: boolean;
  /**
   * Pads the header alone at both sides; the chart below it isn't moved.
   */
  headerInset?: number;
  children: ReactNode;
}

/** A titled chart, which can be seen in full screen. */
export function PerformancePanel({ children, ...header }: PerformancePanelProps) {
  const { bg } = useFeatureColors();
  const [full, setFull] = useState(false);
  // The page's height with the chart in it. It isn't measured while the full screen is open, as
  // the emptied view would replace the height that it has to hold.
  const [height, setHeight] = useState<number>();
  // Serves both ways out: the request to close from the full screen and the button in its header.
  const leave = () => setFull(false);
  return (
    <ChartName value={header.title}>
      {/* The page keeps its place, and the button that takes the focus back afterwards. */}
      <View
        onLayout={({ nativeEvent }) => full || setHeight(nativeEvent.layout.height)}
        style={full && { height }}
      >
        <PanelHeader {...header} full={false} onFull={() => setFull(true)} />
        {!full && children}
      </View>
      <ChartFullScreen visible={full} onClose={leave} background={bg}>
        <TurnedScrollView contentContainerStyle={styles.page}>
          <PanelHeader {...header} full onFull={leave} />
          {children}
        </TurnedScrollView>
      </ChartFullScreen>
    </ChartName>
  );
}

/**
 * `onFull` does the opposite of what is shown: it opens from the page and closes from the full
 * screen, and `full` picks the icon and label to match.
 */
interface PanelHeaderProps extends Omit<PerformancePanelProps, 'children'> {
  full: boolean;
  onFull: () => void;
}

function PanelHeader({
  title,
  subtitle,
  actions,
  compactActions = false,
  inlineActions = false,
  headerInset = 0,
  full,
  onFull,
}: PanelHeaderProps) {
  const { text, muted } = useFeatureColors();
  const { textAlign } = useAppLayout();
  // Each header has its own: a strip opened on the page is still open after the full screen, whose
  // header starts with a closed one each time.
  const [open, setOpen] = useState(false);
  // When true, the actions are drawn in the strip below instead of in the row, never in both.
  const collapsed = compactActions && !inlineActions;
  return (
    <View style={[styles.header, { paddingHorizontal: headerInset }]}>
      <Row style={styles.row}>
        <ChartText
          accessibilityRole="header"
          style={[styles.title, compactActions && styles.compact, { color: text, textAlign }]}
        >
          {title}
        </ChartText>
        {!collapsed && actions}
        <ChartIconButton
          ref={full ? wayOut : undefined}
          name={full ? 'mci/fullscreen-exit' : 'mci/fullscreen'}
          label={t(full ? 'performance.close' : 'performance.expand')}
          onPress={onFull}
        />
        {collapsed && actions && (
          <ChartIconButton
            name={open ? 'ion/chevron-up' : 'mci/dots-horizontal'}
            label={t('performance.tools')}
            expanded={open}
            onPress={() => setOpen(!open)}
          />
        )}
      </Row>
      {subtitle && (
        <ChartText style={[styles.subtitle, { color: muted, textAlign }]}>{subtitle}</ChartText>
      )}
      {collapsed && open && (
        <Row style={[styles.strip, { borderTopColor: `${muted}25` }]}>{actions}</Row>
      )}
    </View>
  );
}

/**
 * `compact` comes after `title` in the style list, so it replaces only the size and line height,
 * 18 and 30 by 16 and 24; the font and flex stay.
 */
const styles = StyleSheet.create({
  page: { padding: 18, paddingBottom: 40 },
  header: { gap: 6, marginBottom: 12 },
  row: { justifyContent: 'space-between', gap: 8 },
  title: { flex: 1, fontFamily: xeltoFonts.bold, fontSize: 18, lineHeight: 30 },
  compact: { fontSize: 16, lineHeight: 24 },
  subtitle: { fontSize: 11, lineHeight: 18 },
  strip: { borderTopWidth: 1, paddingTop: 6, gap: 8 },
});
