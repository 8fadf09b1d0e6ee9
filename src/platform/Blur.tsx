import { BlurTargetView, BlurView } from 'expo-blur';
import {
  type ComponentProps,
  type ComponentRef,
  createContext,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { watchAccessibility } from './accessibility';

export interface BlurProps {
  /** From 0 to 100. */
  amount: number;
  /** Fills the place where nothing can be blurred or the user wants no transparency. */
  fallbackColor: string;
  /** Laid over the blur. */
  overlayColor?: string;
  /** Browsers only: how vivid the blurred colours stay. */
  saturation?: number;
}

type Target = RefObject<ComponentRef<typeof View> | null>;
const BlurTarget = createContext<Target | null>(null);

interface BlurScopeProps {
  behind: ReactNode;
  children?: ReactNode;
}

/** Android blurs only what it is told to: `behind` is what shows through the surfaces in front. */
export function BlurScope({ behind, children }: BlurScopeProps) {
  const target = useRef<ComponentRef<typeof View>>(null);
  if (Platform.OS !== 'android') {
    return (
      <>
        {behind}
        {children}
      </>
    );
  }
  return (
    <>
      <BlurTargetView ref={target} style={[StyleSheet.absoluteFill, styles.behind]}>
        {behind}
      </BlurTargetView>
      <BlurTarget value={target}>{children}</BlurTarget>
    </>
  );
}

function useReducedTransparency(): boolean {
  const [reduced, setReduced] = useState(false);
  useEffect(() => watchAccessibility('reduceTransparency', setReduced), []);
  return reduced;
}

/** Blurs what lies behind its parent. */
export function Blur({ amount, fallbackColor, overlayColor }: BlurProps) {
  const target = useContext(BlurTarget);
  const solid = useReducedTransparency() || (Platform.OS === 'android' && !target);
  if (solid) return <View style={[StyleSheet.absoluteFill, { backgroundColor: fallbackColor }]} />;
  const android: ComponentProps<typeof BlurView> | undefined = target
    ? { blurTarget: target, blurMethod: 'dimezisBlurViewSdk31Plus', blurReductionFactor: 1 }
    : undefined;
  return (
    <BlurView {...android} tint="light" intensity={amount} style={StyleSheet.absoluteFill}>
      {overlayColor && (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: overlayColor }]} />
      )}
    </BlurView>
  );
}

const styles = StyleSheet.create({ behind: { pointerEvents: 'none' } });
