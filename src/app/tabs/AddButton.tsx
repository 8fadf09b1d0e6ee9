import type { Ref } from 'react';
import { Animated, type HostInstance, StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import type { BottomNavigationColors } from './bottomNavigationColors';

interface AddButtonProps {
  ref: Ref<HostInstance>;
  colors: BottomNavigationColors;
  /** The dial's, by which the "+" turns into a cross. */
  progress: Animated.Value;
  open: boolean;
  locked: boolean;
  onPress: () => void;
}

export function AddButton({ ref, colors, progress, open, locked, onPress }: AddButtonProps) {
  const rotate = progress.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '225deg'] });
  return (
    <View style={styles.place}>
      <PressTarget
        ref={ref}
        accessibilityLabel={t('fab.add')}
        expanded={open}
        locked={locked}
        hitSlop={8}
        onPress={onPress}
        style={styles.target}
      >
        <Animated.View
          style={[
            styles.disc,
            { backgroundColor: colors.addBackground, transform: [{ rotate }] },
            locked && styles.dimmed,
          ]}
        >
          <Icon name="ion/add" size={30} color={colors.addForeground} />
        </Animated.View>
      </PressTarget>
    </View>
  );
}

const styles = StyleSheet.create({
  // As wide as the disc: phones would give it less room than the tabs, whose edges then lay over it.
  place: { flex: 1, minWidth: 48, alignItems: 'center', justifyContent: 'center' },
  target: { borderRadius: 24 },
  disc: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  dimmed: { opacity: 0.4 },
});
