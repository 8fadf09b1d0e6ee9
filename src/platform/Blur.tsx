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
import { StyleSheet, View } from 'react-native';
import { watchAccessibility } from './accessibility';
import { androidApiLevel } from './device';

export interface BlurProps {
  /** How far it blurs, in points. */
  amount: number;
  /** Whether what stands on it is bright. */
  dark: boolean;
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
  /** Has to cover the whole scope: Android shows the window's dark ground where it doesn't. */
  behind: ReactNode;
  children?: ReactNode;
}

/** Android 12, the first that blurs without being slowed down. */
const BLURRING_ANDROID = 31;

/** Android blurs nothing but `behind`: without it, surfaces in front get their plain fill. */
export function BlurScope({ behind, children }: BlurScopeProps) {
  const target = useRef<ComponentRef<typeof View>>(null);
  if (androidApiLevel < BLURRING_ANDROID) {
    return (
      <>
        {behind}
        {children}
      </>
    );
  }
  return (
    <>
      {behind && (
        <BlurTargetView ref={target} style={[StyleSheet.absoluteFill, styles.behind]}>
          {behind}
        </BlurTargetView>
      )}
      <BlurTarget value={behind ? target : null}>{children}</BlurTarget>
    </>
  );
}

function useReducedTransparency(): boolean {
  const [reduced, setReduced] = useState(false);
  useEffect(() => watchAccessibility('reduceTransparency', setReduced), []);
  return reduced;
}

/** About how far an iPhone blurs at full intensity. */
const IOS_POINTS = 30;

/** Blurs what lies behind its parent. */
export function Blur({ amount, dark, fallbackColor, overlayColor }: BlurProps) {
  const target = useContext(BlurTarget);
  const solid = useReducedTransparency() || (androidApiLevel > 0 && !target);
  if (solid) return <View style={[StyleSheet.absoluteFill, { backgroundColor: fallbackColor }]} />;
  const strength: ComponentProps<typeof BlurView> = target
    ? {
        blurTarget: target,
        blurMethod: 'dimezisBlurViewSdk31Plus',
        blurReductionFactor: 1,
        intensity: amount,
      }
    : { intensity: Math.min(100, (amount / IOS_POINTS) * 100) };
  return (
    <BlurView {...strength} tint={dark ? 'dark' : 'light'} style={StyleSheet.absoluteFill}>
      {overlayColor && (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: overlayColor }]} />
      )}
    </BlurView>
  );
}

const styles = StyleSheet.create({ behind: { pointerEvents: 'none' } });
