import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { ForwardChevron } from './ForwardChevron';

interface MetricTrendsLinkProps {
  onPress: () => void;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/** The way from measured values to how they changed over time. */
export function MetricTrendsLink({ onPress, theme: themeName, style }: MetricTrendsLinkProps) {
  const theme = useXeltoTheme(themeName);
  const { row } = useAppLayout();
  return (
    <PressTarget onPress={onPress} style={[styles.link, row, style]}>
      <Icon name="ion/analytics-outline" size={16} color={theme.accentText} />
      <DataText style={[styles.text, { fontFamily: theme.fontBold, color: theme.accentText }]}>
        {t('display.s303f5e6fcc26')}
      </DataText>
      <ForwardChevron color={theme.accentText} />
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  link: { minHeight: 44, gap: 8, paddingHorizontal: 12, justifyContent: 'flex-start' },
  text: { flex: 1, fontSize: 12 },
});
