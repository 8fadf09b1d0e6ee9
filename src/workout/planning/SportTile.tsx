/*
 * Draws two kinds of sport tile over one common face. HeroTile and CompactTile lay out the glyph
 * and the words, then hand label, state and press handler to Tile, which owns the press target,
 * the glass surface and the mark of a selected tile. None of them keeps state: selection and
 * expansion come in as props, so a press shows only once the parent has changed them.
 */
import type { ReactNode } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import cycling from '#/assets/Images/daily-checkin/cycling.jpg';
import running from '#/assets/Images/daily-checkin/running.jpg';
import swimming from '#/assets/Images/daily-checkin/swimming.jpg';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { useLocale } from '#/locale/useLocale';
import { BIKE, RUN, SWIM } from '#/workout-model/sports/sportIds';
import { workoutEditorTheme } from './editorTheme';

/**
 * A sport without an entry gets a plain hero tile, whose glyph and label take the text colours of
 * the theme.
 */
const photos = new Map<number, ImageSourcePropType>([
  [RUN, running],
  [BIKE, cycling],
  [SWIM, swimming],
]);

interface TileProps {
  glyph: IconName;
  label: string;
  selected?: boolean;
  /**
   * For a tile that opens further ones, as the expander in CalendarWorkoutPicker does; undefined
   * on a tile that opens nothing.
   */
  expanded?: boolean;
  onPress: () => void;
}

/** A sport in a large tile, with its picture where there is one. */
export function HeroTile({
  sportId,
  shared,
  ...tile
}: TileProps & { sportId: number /** Beside another one. */; shared: boolean }) {
  const theme = workoutEditorTheme(useXeltoTheme());
  const { glyph, label, selected } = tile;
  const photo = photos.get(sportId);
  // Counts only without a photo. Over a photo the glyph keeps the accent colour and the label
  // stays white, so there the ring and the badge alone show the selection.
  const color = selected ? theme.accentText : theme.text;
  return (
    <Tile {...tile} markAt="start" place={shared && styles.shared} style={styles.hero}>
      {photo && (
        <View style={styles.photo}>
          <Image source={photo} resizeMode="cover" style={styles.picture} />
          <View style={styles.veil} />
        </View>
      )}
      <Icon name={glyph} size={38} color={photo ? theme.accent : color} />
      <DataText
        style={[styles.heroLabel, { color: photo ? '#FFFFFF' : color, fontFamily: theme.fontBold }]}
      >
        {label}
      </DataText>
    </Tile>
  );
}

/**
 * Selection changes the colour of the glyph but not of the label. The hint is optional, and the
 * expander tile uses this same layout without ever being selected.
 */
export function CompactTile({ hint, ...tile }: TileProps & { hint?: string }) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { glyph, label, selected } = tile;
  return (
    <Tile {...tile} markAt="end" style={[styles.compact, row]}>
      <Icon name={glyph} size={24} color={selected ? theme.accentText : theme.textMuted} />
      <View style={styles.words}>
        <DataText style={[styles.label, { color: theme.text, fontFamily: theme.fontBold }]}>
          {label}
        </DataText>
        {hint && <DataText style={[styles.hint, { color: theme.textMuted }]}>{hint}</DataText>}
      </View>
    </Tile>
  );
}

/**
 * The glyph comes along with the spread props, but Tile doesn't draw it: each kind of tile puts
 * its own among the children.
 */
interface FaceProps extends TileProps {
  /** Where the selected tile has its mark. */
  markAt: 'start' | 'end';
  /**
   * Goes on the press target, outside the glass. The flex of a hero tile has to sit there, as the
   * press target is what shares the line with its neighbour.
   */
  place?: StyleProp<ViewStyle>;
  /**
   * Goes on the glass surface and comes last there, so it can override the face.
   */
  style: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * The order inside the glass matters: a photo is the first child and lies at the bottom, while
 * ring and badge come after the children and so lie over them.
 */
function Tile({ label, selected, expanded, onPress, markAt, place, style, children }: FaceProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // Left to right, 'start' gives false === true, hence 'left', and 'end' gives false === false,
  // hence 'right'. Right to left, both swap.
  const side = isRtl === (markAt === 'start') ? 'right' : 'left';
  return (
    <PressTarget
      accessibilityLabel={label}
      selected={selected}
      expanded={expanded}
      onPress={onPress}
      style={({ pressed }) => [styles.target, pressed && styles.pressed, place]}
    >
      <DSGlassSurface
        entrance
        style={[styles.face, { backgroundColor: theme.surfaceRaised }, style]}
      >
        {children}
        {selected && (
          <>
            {/* Glass has an edge of its own. */}
            <View style={[styles.ring, { borderColor: theme.accentText }]} />
            <View style={[styles.badge, { [side]: 8, backgroundColor: theme.accent }]}>
              <Icon name="ion/checkmark" size={14} color={theme.onAccent} />
            </View>
          </>
        )}
      </DSGlassSurface>
    </PressTarget>
  );
}

/**
 * The face clips its content, which gives the photo the rounded corners. The ring repeats the
 * radius of 20 to follow that edge and lets touches through, and the veil darkens the photo so
 * that the white label stays readable.
 */
const styles = StyleSheet.create({
  target: { alignItems: 'stretch', borderRadius: 20 },
  pressed: { opacity: 0.8 },
  face: { borderRadius: 20, overflow: 'hidden' },
  hero: { minHeight: 124, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 12 },
  shared: { flex: 1 },
  photo: { ...StyleSheet.absoluteFill },
  picture: { width: '100%', height: '100%' },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(8, 14, 12, 0.55)' },
  heroLabel: { fontSize: 15, lineHeight: 24, textAlign: 'center' },
  compact: {
    minHeight: 64,
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  words: { flex: 1 },
  label: { fontSize: 14, lineHeight: 22 },
  hint: { fontSize: 12, lineHeight: 19 },
  ring: { ...StyleSheet.absoluteFill, borderWidth: 2, borderRadius: 20, pointerEvents: 'none' },
  badge: {
    position: 'absolute',
    top: 8,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
