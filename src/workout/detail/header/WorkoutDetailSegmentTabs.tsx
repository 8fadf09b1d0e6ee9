import { StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { overArtworkColor } from './WorkoutBar';

export type WorkoutTab = 'summary' | 'analyze';

/** Brighter than the bar in the light theme: the other tab's words are grey. */
const behindTabs = (theme: XeltoTheme): string =>
  theme.name === 'light' ? '#FFFFFFCC' : overArtworkColor(theme);

interface WorkoutDetailSegmentTabsProps {
  value: WorkoutTab;
  onChange: (tab: WorkoutTab) => void;
}

/** What there is to see of a workout. Those of the analysis lie over its map. */
export function WorkoutDetailSegmentTabs({ value, onChange }: WorkoutDetailSegmentTabsProps) {
  const theme = useXeltoTheme();
  const glass = value === 'analyze';
  return (
    <View style={[styles.place, glass && { backgroundColor: behindTabs(theme) }]}>
      <DSSegmented
        glass={glass}
        options={[
          { value: 'summary', label: t('native.n1a3d2a4f8b22') },
          { value: 'analyze', label: t('native.n8018e3181c9d') },
        ]}
        value={value}
        onChange={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { width: '96%', maxWidth: 480, alignSelf: 'center', borderRadius: 12 },
});
