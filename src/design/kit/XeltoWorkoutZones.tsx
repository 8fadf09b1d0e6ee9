import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoSpacing } from '../theme/tokens';
import { XeltoZoneCard } from './chartCards';
import { type ZoneLabelMode, type ZoneTimeRecord, zoneBars } from './zones';

interface XeltoWorkoutZonesProps {
  hrZones?: readonly ZoneTimeRecord[];
  pwZones?: readonly ZoneTimeRecord[];
  /** Beats a minute and watts. */
  threshold?: { lt_hr?: number | null; ftp?: number | null };
  hrIcon?: ReactNode;
  pwIcon?: ReactNode;
  hrIconBg?: string;
  pwIconBg?: string;
  hrLabel?: string;
  pwLabel?: string;
  labelMode?: ZoneLabelMode;
  dir?: 'ltr' | 'rtl';
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/** How long a workout stayed in each zone, by heart rate and by power. */
export function XeltoWorkoutZones({
  theme,
  hrZones = [],
  pwZones = [],
  threshold,
  hrIcon = <Sign text="♥" light="#E53935" dark="#FF8A80" theme={theme} />,
  pwIcon = <Sign text="⚡" light="#7B1FA2" dark="#CE93D8" theme={theme} />,
  hrIconBg = 'rgba(229,57,53,0.12)',
  pwIconBg = 'rgba(123,31,162,0.12)',
  hrLabel = t('native.n66d1c835e5f7'),
  pwLabel = t('native.n191408bbdf45'),
  labelMode = 'name',
  dir = 'ltr',
  style,
}: XeltoWorkoutZonesProps) {
  useLocale();
  if (hrZones.length + pwZones.length === 0) return null;
  const bound = (key: TextKey, value?: number | null) =>
    value ? t(key, { p0: value }) : undefined;
  const card = { dir, theme };
  return (
    <View style={[styles.cards, style]}>
      {hrZones.length > 0 && (
        <XeltoZoneCard
          {...card}
          eyebrow={hrLabel}
          subtitle={bound('native.n3f966ea69c17', threshold?.lt_hr)}
          headerIcon={hrIcon}
          headerIconBg={hrIconBg}
          items={zoneBars(hrZones, labelMode)}
        />
      )}
      {pwZones.length > 0 && (
        <XeltoZoneCard
          {...card}
          eyebrow={pwLabel}
          subtitle={bound('native.n1eeac6e49d0f', threshold?.ftp)}
          headerIcon={pwIcon}
          headerIconBg={pwIconBg}
          items={zoneBars(pwZones, labelMode)}
        />
      )}
    </View>
  );
}

interface SignProps extends Record<ThemeName, string> {
  text: string;
  theme?: ThemeName;
}

/** In a colour for each theme. */
const Sign = ({ text, theme, ...colors }: SignProps) => (
  <Text style={[styles.icon, { color: colors[useXeltoTheme(theme).name] }]}>{text}</Text>
);

export function XeltoWorkoutZonesRtl(props: Omit<XeltoWorkoutZonesProps, 'dir'>) {
  const { isRtl } = useLocale();
  return <XeltoWorkoutZones {...props} dir={isRtl ? 'rtl' : 'ltr'} />;
}

const styles = StyleSheet.create({
  cards: { gap: xeltoSpacing.lg },
  icon: { fontSize: 17 },
});
