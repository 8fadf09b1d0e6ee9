/*
 * Displays the surface components next to each other: glass, matte, frosted, neumorphic, raised
 * and inset ones, followed by the brand mark. Surfaces meant to be seen through are laid over
 * artwork, because blur and transparency do not show on an even background. Theme values are read
 * once at the top and passed down as backgrounds, ring colour or dark flags, so a change of theme
 * renders every sample again. Variants are mostly produced by mapping over literal lists, with the
 * variant name serving as both React key and visible label. Nothing here reacts to presses; the
 * pressed look is set through a prop.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BrandMark } from '#/design/surfaces/BrandMark';
import { DSGlassSurface, DSGlassToneProvider } from '#/design/surfaces/DSGlassSurface';
import { DSMatteSurface } from '#/design/surfaces/DSMatteSurface';
import { DSFrostedSurface, HomeFrostCard } from '#/design/surfaces/frosted';
import { NeuInsetWell } from '#/design/surfaces/NeuInsetWell';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { NeuRaisedSurface } from '#/design/surfaces/NeuRaisedSurface';
import { DSSoftRaised, NmView } from '#/design/surfaces/NmView';
import { SectionArtwork, type SectionId } from '#/design/surfaces/SectionArtwork';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { NEO_RAISED } from '#/design/theme/shadow';
import { Sample } from './Sample';

/**
 * Each entry gets its own hero, in this order, and doubles as the React key, so an id may appear
 * only once. The type rejects an unknown id but does not report one that is left out, so a newly
 * added section has to be entered here by hand.
 */
const sections: SectionId[] = [
  'dashboard',
  'charts',
  'comparison',
  'annual-plan',
  'library',
  'workout-builder',
  'ai-assistant',
  'notifications',
  'connections',
];

/**
 * Takes its colour from the theme on each render. The colour comes after the shared style in the
 * array, and later entries win in React Native, so a colour added to that style would have no
 * effect.
 */
function Label({ text }: { text: string }) {
  const theme = useXeltoTheme();
  return <DataText style={[styles.label, { color: theme.text }]}>{text}</DataText>;
}

/** Something for glass to blur. */
const OverArtwork = ({ children }: { children: ReactNode }) => (
  <View style={styles.overArtwork}>
    <SectionArtwork section="library" height={150} backgroundColor="transparent" />
    {children}
  </View>
);

/**
 * The samples also cover combinations: one glass surface inside another, and a tone that reaches
 * the glass through DSGlassToneProvider instead of a prop. Literal lists are marked as const so
 * that their entries keep the exact types the tone and variant props need, rather than widening to
 * string.
 */
export function SurfacesGallery() {
  // Besides the colours, the name is used: HomeFrostCard and BrandMark are told whether the theme
  // is dark through a boolean computed here from theme.name.
  const theme = useXeltoTheme();
  // Added after the layout style on several glass samples to give them the raised background of
  // the current theme. The nested, light frost and top corner samples go without it, so they show
  // the surface with no background from here.
  const plain = { backgroundColor: theme.surfaceRaised };
  // State without a setter, used as a constant list that keeps its identity between renders. The
  // raised surface sample walks through it with flatMap, which yields three surfaces at rest and
  // then the same three pressed, six in one flat list. The flag is part of each key, giving
  // smallfalse and smalltrue; without it the two rounds would have equal keys.
  const [pressed] = useState([false, true]);
  return (
    <>
      <Sample title="SectionHero">
        {sections.map((section) => (
          <SectionHero key={section} section={section} contentStyle={styles.hero}>
            <DSGlassSurface style={[styles.card, plain]}>
              <Label text={section} />
            </DSGlassSurface>
          </SectionHero>
        ))}
      </Sample>
      <Sample title="DSGlassSurface: standard, smoke, frost, soft edges, inset, nested">
        <OverArtwork>
          {(['standard', 'smoke', 'frost'] as const).map((tone) => (
            <DSGlassSurface key={tone} tone={tone} style={[styles.tile, plain]}>
              <Label text={tone} />
            </DSGlassSurface>
          ))}
        </OverArtwork>
        <OverArtwork>
          <DSGlassSurface softEdges style={[styles.tile, plain]}>
            <Label text="soft" />
          </DSGlassSurface>
          <DSGlassSurface inset style={[styles.tile, { backgroundColor: theme.insetGlass }]}>
            <Label text="inset" />
          </DSGlassSurface>
          <DSGlassSurface style={[styles.tile, plain]}>
            <DSGlassSurface style={styles.inner}>
              <Label text="nested" />
            </DSGlassSurface>
          </DSGlassSurface>
        </OverArtwork>
        <OverArtwork>
          <DSGlassToneProvider tone="frost" lightFrost>
            <DSGlassSurface style={styles.tile}>
              <Label text="light frost" />
            </DSGlassSurface>
          </DSGlassToneProvider>
          <DSGlassSurface style={styles.topCorners}>
            <Label text="top corners" />
          </DSGlassSurface>
        </OverArtwork>
      </Sample>
      <Sample title="DSMatteSurface, DSFrostedSurface, HomeFrostCard">
        <OverArtwork>
          <DSMatteSurface style={styles.tile}>
            <Label text="matte" />
          </DSMatteSurface>
          <DSFrostedSurface style={styles.tile}>
            <Label text="frosted" />
          </DSFrostedSurface>
          <DSFrostedSurface appearance="clear" style={styles.tile}>
            <Label text="clear" />
          </DSFrostedSurface>
        </OverArtwork>
        <OverArtwork>
          {(['readiness', 'tss', 'distance'] as const).map((tone) => (
            <HomeFrostCard
              key={tone}
              tone={tone}
              isDark={theme.name === 'dark'}
              style={styles.tile}
            >
              <Label text={tone} />
            </HomeFrostCard>
          ))}
        </OverArtwork>
      </Sample>
      <Sample title="NmView, DSSoftRaised" row>
        {(['raised', 'raisedSm', 'raisedLg', 'inset', 'insetSm', 'flat'] as const).map(
          (variant) => (
            <NmView key={variant} variant={variant} innerStyle={styles.box}>
              <Label text={variant} />
            </NmView>
          ),
        )}
        <NmView softEdges innerStyle={styles.box}>
          <Label text="soft" />
        </NmView>
        <DSSoftRaised innerStyle={styles.box}>
          <Label text="DSSoftRaised" />
        </DSSoftRaised>
      </Sample>
      <Sample title="NeumorphicSurface" row>
        {(['raised', 'raisedSm', 'inset'] as const).map((variant) => (
          <NeumorphicSurface key={variant} variant={variant} innerStyle={styles.box}>
            <Label text={variant} />
          </NeumorphicSurface>
        ))}
      </Sample>
      <Sample title="NeuRaisedSurface: small, large, gradient; at rest and pressed" row>
        {pressed.flatMap((down) => [
          <NeuRaisedSurface key={`small${down}`} pressed={down} style={styles.box} />,
          <NeuRaisedSurface
            key={`large${down}`}
            pressed={down}
            variant="raised"
            style={styles.box}
          />,
          <NeuRaisedSurface
            key={`gradient${down}`}
            pressed={down}
            gradient={NEO_RAISED}
            style={styles.box}
          />,
        ])}
      </Sample>
      <Sample title="NeuInsetWell: sm, md, ring" row>
        <NeuInsetWell variant="sm" style={styles.box} />
        <NeuInsetWell style={styles.box} />
        <NeuInsetWell ringColor={theme.accentText} style={styles.box} />
      </Sample>
      <Sample title="BrandMark" row>
        <BrandMark dark={theme.name === 'dark'} />
        <BrandMark dark={theme.name === 'dark'} width={160} height={36} />
      </Sample>
    </>
  );
}

/**
 * The overlay row is 150 high, the same as the artwork in it, and clips what sticks out. Its
 * padding of 16 on each side leaves 118 for the tiles, which share the width equally through flex:
 * 1. The fixed boxes measure 100 by 60 including their padding of 12, so 76 by 36 remains for a
 * label. The topCorners style rounds two corners only, to show a surface whose radii are set
 * corner by corner.
 */
const styles = StyleSheet.create({
  hero: { paddingHorizontal: 16 },
  card: { padding: 20, borderRadius: 20 },
  label: { fontSize: 13 },
  overArtwork: { flexDirection: 'row', gap: 10, padding: 16, height: 150, overflow: 'hidden' },
  tile: { flex: 1, padding: 12, borderRadius: 20 },
  inner: { padding: 10, borderRadius: 12 },
  topCorners: { flex: 1, padding: 12, borderTopLeftRadius: 24, borderTopRightRadius: 24 },
  box: { width: 100, height: 60, padding: 12 },
});
