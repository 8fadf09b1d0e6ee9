import { StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { t } from '#/locale/translate';

export type WorkoutTab = 'summary' | 'analyze';

interface WorkoutDetailSegmentTabsProps {
  value: WorkoutTab;
  onChange: (tab: WorkoutTab) => void;
}

/** What there is to see of a workout. */
export const WorkoutDetailSegmentTabs = ({ value, onChange }: WorkoutDetailSegmentTabsProps) => (
  <View style={styles.place}>
    <DSSegmented
      glass={value === 'analyze'}
      options={[
        { value: 'summary', label: t('native.n1a3d2a4f8b22') },
        { value: 'analyze', label: t('native.n8018e3181c9d') },
      ]}
      value={value}
      onChange={onChange}
    />
  </View>
);

const styles = StyleSheet.create({
  place: { width: '96%', maxWidth: 480, alignSelf: 'center', pointerEvents: 'box-none' },
});
