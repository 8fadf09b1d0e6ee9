/*
 * Holds the building blocks of the wizard's pages: cards, tips, figures, fields, badges and the
 * slider for the weekly load. They keep no state of their own: values come in as props, and
 * presses and slider moves go out through callbacks. Colours come from the page theme, except
 * where a caller passes one in. The card is the base on which the tip and the slider card are
 * built.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DSSlider } from '#/design/controls/DSSlider';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { NeuInsetWell } from '#/design/surfaces/NeuInsetWell';
import { Icon } from '#/design/text/Icon';
import { useWordTone } from '#/design/theme/wordTone';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import type { SeasonFigures } from '../wizard';
import { Label, PageText } from './PageText';
import { usePageTheme } from './pageTheme';

interface GlassCardProps {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * The caller's style is merged last, which is how `Tip` replaces the background and border colour
 * while it keeps the padding and radius.
 */
export function GlassCard({ children, style }: GlassCardProps) {
  const page = usePageTheme();
  return (
    <DSGlassSurface
      entrance
      style={[styles.card, { backgroundColor: page.bg2, borderColor: page.glassBorder }, style]}
    >
      {children}
    </DSGlassSurface>
  );
}

/**
 * Takes a plain string, as the text goes whole into one `PageText`. The bulb is decoration and is
 * hidden from screen readers.
 */
export function Tip({ children }: { children: string }) {
  const page = usePageTheme();
  return (
    <GlassCard style={{ backgroundColor: page.infoBg, borderColor: page.infoBorder }}>
      <Row style={styles.tip}>
        <PageText aria-hidden>{BULB}</PageText>
        <PageText style={styles.fill}>{children}</PageText>
      </Row>
    </GlassCard>
  );
}

/**
 * Read only when a tip renders, after the module has been evaluated, so it can stand below the
 * component that uses it.
 */
const BULB = '💡';

/** Stands where a season is reckoned from a fitness that nobody has measured. */
export const AssumedCtl = ({ ctlAssumed, ctlBase }: SeasonFigures) =>
  ctlAssumed && <Tip>{t('annualPlan.wizard.assumedCtl', { ctl: ctlBase })}</Tip>;

interface FigureProps {
  value: string | number;
  label: string;
  color?: string;
}

/** A value over its name; figures beside each other share the row. */
export function CtlStat({ value, label, color }: FigureProps) {
  // Without a `color` the value falls back to the bold default of `PageText`, while the label
  // keeps the subtle tone. Equal `flex` in the style gives neighbouring figures equal widths.
  const page = usePageTheme();
  return (
    <NeuInsetWell variant="sm" radius={12} fill={page.bg3} style={styles.figure}>
      <PageText bold size={15} color={color} style={styles.centred}>
        {value}
      </PageText>
      <PageText size={10} color={page.t3} style={styles.centred}>
        {label}
      </PageText>
    </NeuInsetWell>
  );
}

interface FieldRowProps {
  label: string;
  value: string;
  onPress: () => void;
}

/** A date that is chosen elsewhere. */
export function FieldRow({ label, value, onPress }: FieldRowProps) {
  // The label stands outside the press target, so the accessibility label joins name and value;
  // otherwise a screen reader would reach the button without hearing which field it changes.
  const page = usePageTheme();
  return (
    <View style={styles.field}>
      <Label>{label}</Label>
      <PressTarget
        accessibilityLabel={`${label}: ${value}`}
        onPress={onPress}
        style={({ pressed }) => [
          styles.well,
          { backgroundColor: page.bg3, opacity: pressed ? 0.75 : 1 },
        ]}
      >
        <Row style={styles.wellRow}>
          <PageText bold calendar size={13} style={styles.fill}>
            {value}
          </PageText>
          <Icon name="ion/chevron-down" size={16} color={page.t3} />
        </Row>
      </PressTarget>
    </View>
  );
}

interface PriorityBadgeProps {
  color: string;
  code: string;
}

/**
 * `color` must be a six-digit hex colour, because two hex digits are appended as its alpha: `30`
 * is 48 of 255, about 0.19, and `50` is 80 of 255, about 0.31. The `tint` given to `tone` repeats
 * the 0.19 of the background, so the two must be changed together.
 */
export function PriorityBadge({ color, code }: PriorityBadgeProps) {
  const tone = useWordTone();
  return (
    <View style={[styles.badge, { backgroundColor: `${color}30`, borderColor: `${color}50` }]}>
      <PageText bold color={tone(color, { tint: 0.19 })} style={styles.centred}>
        {code}
      </PageText>
    </View>
  );
}

/**
 * Everything but `desc` is handed on to the badge, so a new badge prop needs no change here.
 */
export const PriorityRow = ({ desc, ...badge }: PriorityBadgeProps & { desc: string }) => (
  <Row style={styles.priority}>
    <PriorityBadge {...badge} />
    <PageText style={styles.fill}>{desc}</PageText>
  </Row>
);

/**
 * Bounds of the slider in percent, where 100 leaves the loads as they are planned. The labels at
 * both ends are made from the same constants, so they can't drift from the range.
 */
const LOWEST = 75;
const HIGHEST = 125;

interface WeeklyLoadSliderCardProps {
  tssLoadPercent: number;
  avgTSS: number;
  onChange: (percent: number) => void;
}

/**
 * The slider is controlled: a move only calls `onChange`, and the thumb and text follow once the
 * caller passes the new percentage back. `avgTSS` is shown as given and isn't multiplied by the
 * percentage here, so the caller must pass the average it wants displayed.
 */
export function WeeklyLoadSliderCard({
  tssLoadPercent,
  avgTSS,
  onChange,
}: WeeklyLoadSliderCardProps) {
  const page = usePageTheme();
  const unit = t('native.n8261f3d2d058');
  const shown = `${tssLoadPercent}${t('native.n1b2c37c39a13')} ${formatMeasure(avgTSS)} ${unit}`;
  const [lowest, highest] = [LOWEST, HIGHEST].map((percent) => `${percent}%`);
  return (
    <GlassCard>
      <Label>{t('native.neb9adaa7b07c')}</Label>
      <View style={styles.slider}>
        <PageText size={10}>{lowest}</PageText>
        <DSSlider
          compact
          surface="flat"
          accentColor={page.pink}
          accessibilityLabel={t('native.neb9adaa7b07c')}
          minimumValue={LOWEST}
          maximumValue={HIGHEST}
          value={tssLoadPercent}
          valueText={`${tssLoadPercent}%`}
          onValueChange={onChange}
          style={styles.fill}
        />
        <PageText size={10}>{highest}</PageText>
      </View>
      <PageText style={styles.centred}>{shown}</PageText>
    </GlassCard>
  );
}

interface SumRowProps {
  icon: string;
  label: string;
  value: string;
  calendar?: boolean;
}

/**
 * The value may take two lines and at most 52% of the row; the label fills what is left, so a long
 * value can't push it out.
 */
export const SumRow = ({ icon, label, value, calendar }: SumRowProps) => (
  <Row style={styles.sum}>
    <PageText aria-hidden>{icon}</PageText>
    <PageText style={styles.fill}>{label}</PageText>
    <PageText bold calendar={calendar} numberOfLines={2} style={styles.sumValue}>
      {value}
    </PageText>
  </Row>
);

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderWidth: 1, borderRadius: 20 },
  figure: { flex: 1, justifyContent: 'center', paddingHorizontal: 4, paddingVertical: 8 },
  centred: { textAlign: 'center' },
  fill: { flex: 1 },
  tip: { alignItems: 'flex-start', gap: 8 },
  field: { gap: 4 },
  well: { alignSelf: 'stretch', borderRadius: 12 },
  wellRow: { alignSelf: 'stretch', gap: 8, paddingHorizontal: 14 },
  badge: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 9,
  },
  priority: { gap: 10 },
  slider: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  sum: {
    gap: 8,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: 'rgba(163,177,198,0.28)',
  },
  sumValue: { maxWidth: '52%' },
});
