import { type ComponentProps, createContext, type ReactNode, useContext } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { CardEntranceRoot, CardMotionView } from '../motion/cardEntrance';
import { dsRadii, glassMaterial, softActivityCard } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { BackLayers, Fill, GlassBackdrop } from './glassLayers';

type GlassTone = 'standard' | 'smoke' | 'frost';

/** Only the outermost glass blurs what lies behind it. */
const InsideGlass = createContext(false);
const Tone = createContext<GlassTone>('standard');
const LightFrost = createContext(false);

type Radii = Pick<
  ViewStyle,
  | 'borderRadius'
  | 'borderTopLeftRadius'
  | 'borderTopRightRadius'
  | 'borderBottomLeftRadius'
  | 'borderBottomRightRadius'
>;

/** The corners that the caller rounds, or 20 all round where it names none. */
export function surfaceRadii(style: StyleProp<ViewStyle>): Radii {
  const own = StyleSheet.flatten(style) ?? {};
  const corners = {
    borderTopLeftRadius: own.borderTopLeftRadius,
    borderTopRightRadius: own.borderTopRightRadius,
    borderBottomLeftRadius: own.borderBottomLeftRadius,
    borderBottomRightRadius: own.borderBottomRightRadius,
  };
  const named = Object.entries(corners).filter(([, radius]) => radius !== undefined);
  return {
    borderRadius: own.borderRadius ?? (named.length > 0 ? 0 : dsRadii.r4),
    ...Object.fromEntries(named),
  };
}

interface DSGlassSurfaceProps extends ComponentProps<typeof View> {
  theme?: ThemeName;
  /** Sunken into its surroundings: no glass, only the caller's own look. */
  inset?: boolean;
  /** Blurs its own backdrop even inside other glass. */
  independent?: boolean;
  modal?: boolean;
  tone?: GlassTone;
  blurAmount?: number;
  entrance?: boolean;
  softEdges?: boolean;
  lightTint?: string;
}

/** A card: glass in the dark theme, the caller's own colours (or light frost) in the light one. */
export function DSGlassSurface({
  children,
  style,
  theme: themeName,
  inset = false,
  independent = false,
  modal = false,
  tone: ownTone,
  blurAmount,
  entrance = false,
  softEdges = false,
  lightTint = '#FFFFFF99',
  ...view
}: DSGlassSurfaceProps) {
  const theme = useXeltoTheme(themeName);
  const inheritedTone = useContext(Tone);
  const lightFrost = useContext(LightFrost);
  const nested = useContext(InsideGlass);
  const dark = theme.name === 'dark';
  const Card = entrance ? CardMotionView : View;
  // In the same place with each theme: what is typed there stays when that changes.
  const card = (look: StyleProp<ViewStyle>, layers?: ReactNode, isGlass = nested) => (
    <Card {...view} style={look}>
      {layers}
      <InsideGlass value={isGlass}>{children}</InsideGlass>
    </Card>
  );

  if (inset || !(dark || lightFrost)) return card(style);

  const radii = surfaceRadii(style);
  if (!dark) {
    return card(
      [style, styles.glass, radii],
      <BackLayers radii={radii}>
        <GlassBackdrop allowAndroidBlur dark={false} blurAmount={24} fallbackColor="#FFFFFFC2" />
        <Fill color={lightTint} />
      </BackLayers>,
    );
  }

  const tone = ownTone ?? inheritedTone;
  const frost = tone === 'frost' ? glassMaterial.frost : undefined;
  const scrim = tone === 'smoke' ? glassMaterial.smokeScrim : frost?.scrim;
  const border = softEdges
    ? softEdge
    : { borderWidth: 1, borderColor: frost?.border ?? theme.glassBorder };
  return card(
    [style, styles.glass, styles.darkGlass, border, radii],
    <BackLayers radii={radii}>
      {(independent || !nested) && (
        <GlassBackdrop
          dark
          modal={modal}
          dimmed={independent}
          blurAmount={blurAmount ?? frost?.blur}
        />
      )}
      <Gradient colors={(frost ?? glassMaterial).colors} style={StyleSheet.absoluteFill} />
      <Fill color={scrim} edge={softEdges ? undefined : (frost ?? glassMaterial).highlight} />
    </BackLayers>,
    true,
  );
}

/**
 * Around what opens on top of a screen: its first glass surface blurs what lies behind. Light sheets
 * keep their own colour, also over a frosted screen.
 */
export function DSGlassRoot({ children }: { children?: ReactNode }) {
  return (
    <InsideGlass value={false}>
      <LightFrost value={false}>
        <CardEntranceRoot>{children}</CardEntranceRoot>
      </LightFrost>
    </InsideGlass>
  );
}

interface DSGlassToneProviderProps {
  tone: GlassTone;
  /** Frosts the glass surfaces of the light theme too. */
  lightFrost?: boolean;
  children?: ReactNode;
}

export function DSGlassToneProvider({
  tone,
  lightFrost = false,
  children,
}: DSGlassToneProviderProps) {
  return (
    <Tone value={tone}>
      <LightFrost value={lightFrost}>{children}</LightFrost>
    </Tone>
  );
}

const { border: softBorder, webShadow, ...softShadow } = softActivityCard.dark;
const softEdge: ViewStyle = {
  borderWidth: 0.5,
  borderColor: softBorder,
  ...(Platform.OS === 'web' ? { boxShadow: webShadow } : softShadow),
};

const styles = StyleSheet.create({
  glass: { backgroundColor: 'transparent', overflow: 'hidden' },
  darkGlass: Platform.OS === 'web' ? { boxShadow: '0 5px 15px #00000026' } : { elevation: 0 },
});
