import { StyleSheet, View } from 'react-native';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';

interface GarminSyncIndicatorProps {
  /** Of the disc behind the check, so that it stands out from the watch. */
  backgroundColor: string;
}

/** Says that the workout is on the athlete's Garmin device. */
export function GarminSyncIndicator({ backgroundColor }: GarminSyncIndicatorProps) {
  const { isRtl } = useLocale();
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t('native.n4a4540f0dd73')}
      style={styles.mark}
    >
      <Icon name="ion/watch-outline" size={19} color="#7dcea0" />
      <View style={[styles.badge, isRtl ? styles.left : styles.right, { backgroundColor }]}>
        <Icon name="ion/checkmark-circle" size={10} color="#36c985" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', bottom: 0, borderRadius: 6 },
  left: { left: 0 },
  right: { right: 0 },
});
