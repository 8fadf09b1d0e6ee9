import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { Icon, type IconName } from '../text/Icon';
import type { AccentTone } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoFonts } from '../theme/tokens';
import { isFiniteNumber } from './plot';
import { FigureTile, ReadinessGlassCard, SpectrumBar } from './readinessParts';

interface ReadinessMetric {
  label: string;
  value: number | string;
  accent?: AccentTone;
  icon?: ReactNode;
  /** Makes the tile a button. */
  onPress?: () => void;
}

interface XeltoReadinessWidgetProps {
  /** From 0 to 100. */
  value: number;
  /** The captions under the bar, the lowest first. */
  zones?: readonly string[];
  metrics?: readonly ReadinessMetric[];
  dir?: 'ltr' | 'rtl';
  compact?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

const ENGLISH_ZONES = ['REST', 'BASE', 'BUILD', 'PRIME'];
const PERSIAN_ZONES = ['استراحت', 'پایه', 'ساختن', 'اوج'];

const iconsByWord: [RegExp, IconName][] = [
  [/fatigue|خستگی/, 'mci/battery-low'],
  [/باطری/, 'mci/battery-medium'],
  [/recovery|ریکاوری/, 'mci/water-outline'],
  [/form|readiness|آمادگی/, 'mci/lightning-bolt-outline'],
];

/** By the first word that the label holds, else by the accent. */
export function metricIcon(label: string, accent?: AccentTone): IconName {
  const known = iconsByWord.find(([words]) => words.test(label.toLowerCase()));
  if (known) return known[1];
  if (accent === 'ember') return 'mci/battery-low';
  const watery = accent === 'cyan' || accent === 'green';
  return watery ? 'mci/water-outline' : 'mci/lightning-bolt-outline';
}

/** Where the thumb stands, in percent of the width from the left; it keeps off both ends. */
export function thumbPlace(value: number, mirrored: boolean): number {
  const place = isFiniteNumber(value) ? value : 0;
  return clamp(mirrored ? 100 - place : place, 2, 96);
}

const sizes = {
  normal: {
    radius: 28,
    padding: 20,
    gap: 16,
    block: { paddingTop: 8, paddingBottom: 28 },
    bar: 13,
    thumb: { size: 48, border: 3, top: -12, font: 18 },
    caption: 11,
    tiles: 8,
    icon: 17,
    tile: {
      radius: 16,
      alpha: 0.06,
      gap: 8,
      padding: [11, 10],
      box: 32,
      boxRadius: 10,
      label: 10,
      value: 20,
    },
  },
  compact: {
    radius: 20,
    padding: 14,
    gap: 10,
    block: { paddingTop: 8, paddingBottom: 18 },
    bar: 8,
    thumb: { size: 30, border: 2, top: -7, font: 12 },
    caption: 8,
    tiles: 6,
    icon: 13,
    tile: {
      radius: 12,
      alpha: 0.06,
      gap: 6,
      padding: [8, 7],
      box: 24,
      boxRadius: 8,
      label: 8,
      value: 15,
    },
  },
} as const;

export function XeltoReadinessWidget({
  value,
  dir = 'ltr',
  zones = dir === 'rtl' ? PERSIAN_ZONES : ENGLISH_ZONES,
  metrics = [],
  compact = false,
  theme: themeName,
  style,
}: XeltoReadinessWidgetProps) {
  const theme = useXeltoTheme(themeName);
  const { isRtl } = useLocale();
  const rtl = dir === 'rtl';
  const size = compact ? sizes.compact : sizes.normal;
  return (
    <ReadinessGlassCard
      radius={size.radius}
      style={[{ padding: size.padding, gap: size.gap }, style]}
    >
      <SpectrumBar
        value={value}
        place={thumbPlace(value, rtl)}
        mirrored={rtl}
        height={size.bar}
        thumb={size.thumb}
        theme={theme}
        style={size.block}
      >
        <Row rtl={rtl} style={styles.captions}>
          {zones.map((zone) => (
            <DataText
              key={zone}
              style={[
                styles.caption,
                { fontSize: size.caption, lineHeight: size.caption + 2, color: theme.textSubtle },
              ]}
            >
              {zone}
            </DataText>
          ))}
        </Row>
      </SpectrumBar>
      {metrics.length > 0 && (
        <View style={[styles.tiles, { gap: size.tiles }]}>
          {metrics.map(({ icon, ...metric }) => (
            <FigureTile
              key={metric.label}
              {...metric}
              icon={
                icon ?? (
                  <Icon
                    name={metricIcon(metric.label, metric.accent)}
                    size={size.icon}
                    color="#FFFFFF"
                  />
                )
              }
              look={size.tile}
              mirrored={rtl && isRtl}
              theme={theme}
              style={styles.tile}
            />
          ))}
        </View>
      )}
    </ReadinessGlassCard>
  );
}

type ReadinessKey = 'recovery' | 'readiness' | 'fatigue';

interface ReadinessFigures {
  readiness: number;
  fatigue: number;
  recovery: number;
  /** Shown as the readiness tile's figure, where it differs from the bar's. */
  form?: number;
  onMetricPress?: (key: ReadinessKey) => void;
}

type WidgetProps = ReadinessFigures &
  Pick<XeltoReadinessWidgetProps, 'compact' | 'theme' | 'style'>;

const accents: Record<ReadinessKey, AccentTone> = {
  recovery: 'green',
  readiness: 'pink',
  fatigue: 'ember',
};

/** The tiles of the three figures under their labels, in the order of the labels. */
function readinessTiles(
  { readiness, fatigue, recovery, form = readiness, onMetricPress }: ReadinessFigures,
  labels: [ReadinessKey, string][],
): ReadinessMetric[] {
  const figures = { recovery, readiness: form, fatigue };
  return labels.map(([key, label]) => ({
    label,
    value: figures[key],
    accent: accents[key],
    onPress: onMetricPress && (() => onMetricPress(key)),
  }));
}

/** In the language of the app, with Persian captions in all of them. */
export function XeltoReadinessWidgetFa(props: WidgetProps) {
  const { isRtl } = useLocale();
  const { compact, theme, style, readiness } = props;
  return (
    <XeltoReadinessWidget
      compact={compact}
      theme={theme}
      style={style}
      dir={isRtl ? 'rtl' : 'ltr'}
      value={readiness}
      zones={PERSIAN_ZONES}
      metrics={readinessTiles(props, [
        ['recovery', t('native.na8cbe919c933')],
        ['readiness', t('native.n599c96eb2f83')],
        ['fatigue', t('native.nfa5e770fceca')],
      ])}
    />
  );
}

export const XeltoReadinessWidgetEn = (props: WidgetProps) => {
  const { compact, theme, style, readiness } = props;
  return (
    <XeltoReadinessWidget
      compact={compact}
      theme={theme}
      style={style}
      dir="ltr"
      value={readiness}
      metrics={readinessTiles(props, [
        ['fatigue', 'FATIGUE'],
        ['readiness', 'FORM'],
        ['recovery', 'RECOVERY'],
      ])}
    />
  );
};

const styles = StyleSheet.create({
  captions: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    justifyContent: 'space-between',
  },
  caption: { fontFamily: xeltoFonts.bold, letterSpacing: 0.3, textTransform: 'uppercase' },
  tiles: { flexDirection: 'row' },
  tile: { flex: 1, minWidth: 0 },
});
