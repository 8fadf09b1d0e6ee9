import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { CardMotionView } from '../motion/cardEntrance';

export interface FaceProps {
  children?: ReactNode;
  /** Of the outer view. */
  style?: StyleProp<ViewStyle>;
  /** Of the view that holds the children. */
  innerStyle?: StyleProp<ViewStyle>;
  entrance?: boolean;
}

interface TwoShadowFaceProps extends FaceProps {
  outer: StyleProp<ViewStyle>;
  inner?: StyleProp<ViewStyle>;
}

/** A view casts one shadow: a face with a dark and a light one takes two of the same shape. */
export function TwoShadowFace({
  outer,
  inner,
  style,
  innerStyle,
  entrance = false,
  children,
}: TwoShadowFaceProps) {
  const Outer = entrance ? CardMotionView : View;
  return (
    <Outer style={[outer, style]}>
      <View style={[inner, innerStyle]}>{children}</View>
    </Outer>
  );
}
