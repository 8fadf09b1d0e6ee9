/*
 * Draws the design tokens so that they can be checked by eye: colour tables as named swatches,
 * accents and zones as gradients, text styles as sample lines, and shadows on small boxes.
 * Everything that depends on the theme is taken from the current one, so switching the theme
 * redraws the page with its values. The colour tables go through one swatch component that accepts
 * records of mixed content and shows only the strings.
 */
import { StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { type AccentTone, accentColor, accentGradient, zoneGradient } from '#/design/theme/accents';
import { brandAction, dsColors } from '#/design/theme/designTokens';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { colors as namedColors } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { neuColoredShadow, neumorphicShadow, neuRaisedShadow } from '#/design/theme/shadow';
import { textStyle } from '#/design/theme/tokens';
import { uiRoles } from '#/design/theme/uiRoles';
import { useWorkoutSummaryTheme, zoneColors } from '#/design/theme/workoutSummary';
import { Gradient } from '#/platform/Gradient';
import { Sample } from './Sample';

/**
 * Written out by hand and checked against AccentTone; the type does not report a missing tone.
 * Each entry is used twice, for a flat swatch and for a gradient.
 */
const tones: AccentTone[] = ['pink', 'green', 'cyan', 'gold', 'ember', 'blue', 'neutral'];

/**
 * Only string values get a swatch. For others, such as nested objects or numbers, the expression
 * yields false, which React renders as nothing. The test does not check that a string is a colour,
 * so callers have to remove other strings first.
 */
const Swatches = ({ colours }: { colours: Record<string, unknown> }) => (
  <>
    {Object.entries(colours).map(
      ([name, colour]) =>
        typeof colour === 'string' && (
          <View key={name} style={styles.swatch}>
            <View style={[styles.colour, { backgroundColor: colour }]} />
            <DataText numberOfLines={1} style={styles.name}>
              {name}
            </DataText>
          </View>
        ),
    )}
  </>
);

/**
 * The swatches for the summary theme call their hook inside the JSX. It has to stay unconditional
 * there, since React matches hooks by call order. Zone gradients pair zoneGradient(index) with the
 * bottom colour at the same index of zoneColors and use that colour as key, so the bottom colours
 * must differ.
 */
export function ThemeGallery() {
  const theme = useXeltoTheme();
  // Takes the name and both fonts out because they are strings too and would pass the swatch
  // filter as if they were colours. The name is still needed to pick the matching HOME_THEME entry
  // and the accent gradients. A new non-colour string in the theme has to be listed here as well.
  const { name, fontRegular, fontBold, ...colours } = theme;
  return (
    <>
      <Sample title={`xeltoThemes: ${name}`} row>
        <Swatches colours={colours} />
      </Sample>
      <Sample title="uiRoles" row>
        <Swatches colours={uiRoles(theme)} />
      </Sample>
      <Sample title="WorkoutSummaryTheme" row>
        <Swatches colours={useWorkoutSummaryTheme()} />
      </Sample>
      <Sample title="HOME_THEME" row>
        <Swatches colours={HOME_THEME[name]} />
      </Sample>
      <Sample title="brandAction, dsColors, colors" row>
        <Swatches colours={{ ...brandAction, ...dsColors, ...namedColors }} />
      </Sample>
      <Sample title="accentColor, accentGradient, zoneGradient, zoneColors" row>
        <Swatches colours={Object.fromEntries(tones.map((tone) => [tone, accentColor(tone)]))} />
        {tones.map((tone) => (
          <Gradient key={tone} colors={accentGradient(tone, name)} style={styles.colour} />
        ))}
        {zoneColors.map(({ bottom }, index) => (
          <Gradient
            key={bottom}
            colors={[zoneGradient(index).color, bottom]}
            style={styles.colour}
          />
        ))}
      </Sample>
      <Sample title="textStyle">
        {(['title', 'body', 'small', 'label'] as const).map((style) => (
          <DataText key={style} style={textStyle(theme, style)}>
            {[style, ' 42.5 km · تمرین امروز']}
          </DataText>
        ))}
      </Sample>
      <Sample title="neumorphicShadow, neuRaisedShadow, neuColoredShadow" row>
        {(['raised', 'raisedSm', 'inset'] as const).map((kind) => (
          <View
            key={kind}
            style={[styles.box, { backgroundColor: theme.surface }, neumorphicShadow(theme, kind)]}
          />
        ))}
        <View style={[styles.box, { backgroundColor: theme.surface }, neuRaisedShadow()]} />
        <View style={[styles.box, { backgroundColor: '#B6FF2E' }, neuColoredShadow('#B6FF2E')]} />
      </Sample>
    </>
  );
}

/**
 * The swatch and its colour bar are both 76 wide, and the gradients reuse the bar's style, so they
 * line up with the swatches. The name has a fixed grey instead of a theme colour.
 */
const styles = StyleSheet.create({
  swatch: { width: 76, gap: 2 },
  colour: { width: 76, height: 28, borderRadius: 6 },
  name: { fontSize: 9, color: '#808080' },
  box: { width: 88, height: 56, borderRadius: 16 },
});
