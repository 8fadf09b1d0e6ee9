/*
 * Lets the user switch the sport and pick a way to make the workout. The parent holds the sport:
 * the strip reports a choice through onSport, and the new prop then decides the artwork, the title
 * and whether the structured card is there. The library and structured cards hand over to the
 * parent through onMethod, while the quick card only toggles local state that shows or hides the
 * content passed in.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import type { LocalWorkoutType } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { useArrival } from '#/design/text/arrival';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { sportGlyph } from '#/workout-model/sports/sportIconName';
import { BIKE, CROSSTRAIN, RUN, STRENGTH, SWIM } from '#/workout-model/sports/sportIds';
import { workoutCreationArtwork } from './creationArtwork';
import { workoutTypePickerLabel, workoutTypesForCreation } from './workoutTypes';

/**
 * Used only to test membership: the order on the strip is that of the list from
 * workoutTypesForCreation, not of this array.
 */
const ON_THE_STRIP: readonly number[] = [RUN, BIKE, SWIM, CROSSTRAIN, STRENGTH];

interface WorkoutCreationMethodsProps {
  /**
   * May be a sport outside ON_THE_STRIP; the strip then gains an option for it.
   */
  sport: LocalWorkoutType;
  onSport: (sport: LocalWorkoutType) => void;
  /**
   * 'quick' is missing here because that card unfolds in place and never calls the parent.
   */
  onMethod: (method: 'library' | 'structured') => void;
  /** Stands under the quick card, and stays there while the card is closed. */
  quickContent: ReactNode;
}

/** The ways to make a workout of a sport. */
export function WorkoutCreationMethods({
  sport,
  onSport,
  onMethod,
  quickContent,
}: WorkoutCreationMethodsProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // Outlives a change of sport as long as the component stays mounted, so an open quick card stays
  // open.
  const [quick, setQuick] = useState(false);
  // It comes in place of the question for the sport.
  const heading = useArrival('methods', '');
  // Points the way the text runs: to the left in a right-to-left language.
  const forward = isRtl ? 'ion/chevron-back' : 'ion/chevron-forward';
  // The current sport is let through even when it isn't one of the five, so that the control has
  // an option for its value. Such a sport makes up to six options, and drops off the strip again
  // once another one is chosen.
  const sports = workoutTypesForCreation(getLocalWorkoutTypes()).filter(
    ({ id }) => id === sport.id || ON_THE_STRIP.includes(id),
  );
  return (
    <View style={styles.column}>
      <DSSegmented
        scrollable
        size="sm"
        options={sports.map((each) => ({
          value: each.id,
          label: workoutTypePickerLabel(each),
          // The control supplies the colour, so the glyph can follow the state of its option.
          icon: (color) => <Icon name={sportGlyph(each.id)} size={18} color={color} />,
        }))}
        value={sport.id}
        onChange={(id) => {
          // The control gives back only an id, while onSport needs the whole type. It is looked up
          // in the very list the options were made from, and an id without a match is ignored.
          const chosen = sports.find((each) => each.id === id);
          if (chosen) onSport(chosen);
        }}
      />
      <SectionHero
        section="workout-builder"
        artworkSource={workoutCreationArtwork(sport.id)}
        artworkPosition={sport.id === BIKE ? 'top' : 'center'}
        artworkMirrored={!isRtl}
        size={sport.id === BIKE ? 'regular' : 'compact'}
        backgroundColor={theme.surface}
        contentStyle={styles.hero}
      >
        <DataText kind="small" tone="muted">
          {t('addWorkout.freshPlan')}
        </DataText>
        <Heading {...heading} style={styles.title}>
          {t('addWorkout.workout', { sport: workoutTypePickerLabel(sport) })}
        </Heading>
      </SectionHero>
      <MethodCard
        method="quick"
        icon="mci/timer-outline"
        trailing={quick ? 'ion/chevron-up' : 'ion/chevron-down'}
        expanded={quick}
        onPress={() => setQuick(!quick)}
      />
      <View style={!quick && styles.hidden}>{quickContent}</View>
      <MethodCard
        method="library"
        icon="mci/bookshelf"
        trailing={forward}
        onPress={() => onMethod('library')}
      />
      {sportEntryProfile(sport.id).structured && (
        <MethodCard
          method="structured"
          icon="mci/watch-variant"
          trailing={forward}
          onPress={() => onMethod('structured')}
        />
      )}
    </View>
  );
}

interface MethodCardProps {
  /**
   * Also builds the text keys: 'quick' reads addWorkout.quick for the title and
   * addWorkout.quickHint for the line below. A new method needs both texts.
   */
  method: 'quick' | 'library' | 'structured';
  icon: IconName;
  /**
   * An up or down chevron on the card that unfolds, a sideways one on those that lead elsewhere.
   */
  trailing: IconName;
  /**
   * Left undefined by the cards that don't unfold.
   */
  expanded?: boolean;
  onPress: () => void;
}

/**
 * The hint is both drawn and passed as the value of the press target, since an accessibility label
 * takes the place of the text a screen reader would gather from the children.
 */
function MethodCard({ method, icon, trailing, expanded, onPress }: MethodCardProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const title = t(`addWorkout.${method}`);
  return (
    <PressTarget
      accessibilityLabel={title}
      value={t(`addWorkout.${method}Hint`)}
      expanded={expanded}
      onPress={onPress}
      style={({ pressed }) => [styles.target, pressed && styles.pressed]}
    >
      <DSGlassSurface style={[styles.card, row, { backgroundColor: theme.surfaceRaised }]}>
        <Icon name={icon} size={26} color={theme.accentText} />
        <View style={styles.words}>
          <DataText kind="title" bold>
            {title}
          </DataText>
          <DataText kind="small" tone="muted">
            {t(`addWorkout.${method}Hint`)}
          </DataText>
        </View>
        <Icon name={trailing} size={18} color={theme.textMuted} />
      </DSGlassSurface>
    </PressTarget>
  );
}

/**
 * The hidden style takes the quick content out of the layout but leaves it mounted, so what its
 * components hold in state survives closing the card. Rendering it only while open would lose
 * that.
 */
const styles = StyleSheet.create({
  column: { gap: 12 },
  hero: { paddingHorizontal: 12 },
  title: { fontSize: 20, lineHeight: 32 },
  hidden: { display: 'none' },
  target: { alignItems: 'stretch', borderRadius: 20 },
  pressed: { opacity: 0.8 },
  card: { alignItems: 'center', gap: 14, padding: 16, borderRadius: 20 },
  words: { flex: 1 },
});
