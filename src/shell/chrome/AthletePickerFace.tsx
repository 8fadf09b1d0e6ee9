/*
 * Draws the closed picker from its props alone: a name or a placeholder beside a chevron. The one
 * thing it keeps is an animated value that follows open between 0 and 1 and is mapped to the
 * chevron's angle. Presses are left to whatever wraps it.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { NmView } from '#/design/surfaces/NmView';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { type PickerColors, pickerFont } from './pickerLook';

interface AthletePickerFaceProps {
  name: string | null | undefined;
  placeholder: string;
  open: boolean;
  colors: PickerColors;
  minWidth: number;
  borderRadius: number;
}

/** A sunken field with the chosen name and a chevron that turns while the panel is open. */
export function AthletePickerFace({
  name,
  placeholder,
  open,
  colors,
  minWidth,
  borderRadius,
}: AthletePickerFaceProps) {
  const { row } = useAppLayout();
  // The lazy initial state keeps one animated value for the life of the component. A value made on
  // each render would jump back to 0 and lose the turn.
  const [turn] = useState(() => new Animated.Value(0));
  // The cleanup stops a turn that is still under way before the next one starts. A panel closed
  // halfway therefore turns the chevron back from about 90 degrees, not from 180.
  useEffect(() => {
    const move = Animated.timing(turn, {
      toValue: open ? 1 : 0,
      duration: 180,
      useNativeDriver,
    });
    move.start();
    return () => move.stop();
  }, [open, turn]);
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });
  // An empty name counts as no name, in step with the fallback to the placeholder below.
  const text = name
    ? { color: colors.name, fontFamily: 'IRANSansX-Bold', fontSize: pickerFont(1.9) }
    : { color: colors.quiet, fontFamily: 'IRANSansX-Light', fontSize: pickerFont(2) };
  return (
    <NmView
      variant="inset"
      borderRadius={borderRadius}
      style={[{ minWidth }, colors.fill]}
      innerStyle={[styles.row, row]}
    >
      <Animated.View style={{ transform: [{ rotate }] }}>
        <Icon name="ion/chevron-down" size={15} color={open ? colors.accent : colors.chevron} />
      </Animated.View>
      <DataText numberOfLines={1} style={[styles.name, text]}>
        {name || placeholder}
      </DataText>
    </NmView>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, paddingHorizontal: 10, alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, flexGrow: 1, textAlign: 'center' },
});
