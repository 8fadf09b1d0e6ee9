/*
 * Draws target and actual load side by side and, unless compact, a bar and a verdict beneath them.
 * The component splits its props: layout and editing are handled in place, while the remaining
 * load props are passed on together to the bar and the verdict. The bar turns loads into shares of
 * its own width, and lays them out from the side where reading starts.
 */
import type { ReactNode } from 'react';
import { type DimensionValue, StyleSheet, View, type ViewStyle } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { useLocale } from '#/locale/useLocale';
import { loadShares, loadVerdict, type PlanText, planText } from './loadTexts';

const UNIT = 'TSS';

/**
 * With compact set, future and incomplete have no effect, since they are passed on just to the bar
 * and the verdict, which are then left out.
 */
interface AtpLoadComparisonProps {
  target: number;
  actual?: number | null;
  future?: boolean;
  incomplete?: boolean;
  /** The two numbers alone. */
  compact?: boolean;
  /**
   * The pencil shows when this is given and no editor is open, so a caller can leave it set while
   * editing.
   */
  onEdit?: () => void;
  /** Stands in place of the target. */
  editor?: ReactNode;
}

/** The planned load of a week beside the one that was done. */
export function AtpLoadComparison({
  compact = false,
  onEdit,
  editor,
  ...load
}: AtpLoadComparisonProps) {
  const { accent, muted, text } = useFeatureColors();
  const { isRtl } = useLocale();
  // The dividing line belongs on the side of the second column that faces the first, which is its
  // right side when reading runs from right to left.
  const edge = isRtl ? { borderRightWidth: 1 } : { borderLeftWidth: 1 };
  // An absent value still goes through formatMeasure and keeps its unit, so both columns hold the
  // same lines whether or not the actual load is known.
  const figure = (value: number | null | undefined) => (
    <>
      <DataText style={[styles.value, { color: text }]}>{formatMeasure(value)}</DataText>
      <DataText style={[styles.unit, { color: muted }]}>{UNIT}</DataText>
    </>
  );
  const label = (name: PlanText) => (
    <DataText style={[styles.label, { color: muted }]}>{planText(name)}</DataText>
  );
  // The editor is tested for truth, not for undefined: a caller may pass false from a condition,
  // and then gets the figure and the pencil back.
  return (
    <View style={styles.all}>
      <Row style={styles.columns}>
        <View style={styles.column}>
          <Row style={styles.head}>
            {label('target')}
            {onEdit && !editor && (
              <PressTarget
                accessibilityLabel={planText('editTarget')}
                onPress={onEdit}
                style={styles.edit}
              >
                <Icon name="ion/create-outline" size={18} color={accent} />
              </PressTarget>
            )}
          </Row>
          {editor || figure(load.target)}
        </View>
        <View style={[styles.column, edge, { borderColor: `${muted}55` }]}>
          <Row style={styles.head}>{label('actual')}</Row>
          {figure(load.actual)}
        </View>
      </Row>
      {!compact && (
        <>
          <LoadBar {...load} />
          <Row style={styles.verdict}>
            <DataText style={[styles.label, styles.words, { color: text }]}>
              {loadVerdict(load)}
            </DataText>
            <Row style={styles.legend}>
              <View style={[styles.legendMark, { backgroundColor: text }]} />
              <DataText style={[styles.unit, { color: muted }]}>
                {planText('targetMarker')}
              </DataText>
            </Row>
          </Row>
        </>
      )}
    </View>
  );
}

/**
 * Shares are fractions of the bar's width, so 0.8 becomes "80%".
 */
const percent = (share: number): DimensionValue => `${share * 100}%`;

/**
 * The whole bar is hidden from screen readers; the figures and the verdict say the same in words.
 */
function LoadBar(load: Pick<AtpLoadComparisonProps, 'target' | 'actual'>) {
  const { bg, text } = useFeatureColors();
  const { isRtl } = useLocale();
  const shares = loadShares(load);
  // Absolute offsets are set by hand for each direction: a share of 0.25 lies 25% from the left,
  // or 25% from the right in a right-to-left locale.
  const from = (share: number): ViewStyle =>
    isRtl ? { right: percent(share) } : { left: percent(share) };
  // The done part starts at 0, and the excess starts at the target's share, drawn later and so on
  // top. With a target at 0.8 and an excess of 0.2, the second colour fills the stretch from 80%
  // to 100%.
  const part = (start: number, width: number, color: string) => (
    <View style={[styles.part, from(start), { width: percent(width), backgroundColor: color }]} />
  );
  // The marker is a sibling of the bar because the bar clips its children and is 12 high, while
  // the marker is 20. Its offset stops at 99.5%: at 100% it would start where the bar ends, but on
  // a bar 300 wide it now starts at 298.5.
  return (
    <View aria-hidden style={styles.barPlace}>
      <View style={[styles.bar, { backgroundColor: bg }]}>
        {part(0, shares.done, '#26887e')}
        {shares.excess > 0 && part(shares.target, shares.excess, '#c17a24')}
      </View>
      <View
        style={[styles.marker, from(Math.min(0.995, shares.target)), { backgroundColor: text }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: 8 },
  columns: { alignItems: 'stretch' },
  column: { flex: 1, paddingHorizontal: 10 },
  head: { minHeight: 24, justifyContent: 'space-between' },
  edit: { marginVertical: -12, marginHorizontal: -8 },
  label: { fontSize: 12, lineHeight: 20 },
  words: { flex: 1 },
  value: { fontFamily: xeltoFonts.bold, fontSize: 22, lineHeight: 30 },
  unit: { fontSize: 10, lineHeight: 16 },
  barPlace: { height: 20, justifyContent: 'center' },
  bar: { height: 12, borderRadius: 6, overflow: 'hidden' },
  part: { position: 'absolute', top: 0, bottom: 0 },
  marker: { position: 'absolute', top: 0, width: 2, height: 20 },
  verdict: { gap: 10 },
  legend: { gap: 5 },
  legendMark: { width: 2, height: 10 },
});
