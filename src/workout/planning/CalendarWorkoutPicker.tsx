/*
 * Draws the sports that can be created as tiles and reports a press on one through onSelect. The
 * list is read on each render and split by id: the two hero rows, the tiles with a hint, and the
 * rest, which show only while the expander is open. The chosen sport belongs to the parent and
 * comes in as an id; whether the expander is open is the one state kept here.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { sameId } from '#/backend/store/ids';
import type { LocalWorkoutType } from '#/backend/types';
import { animateNextLayout } from '#/design/controls/layoutAnimation';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { sportGlyph } from '#/workout-model/sports/sportIconName';
import { BIKE, CROSSTRAIN, REST_DAY, RUN, STRENGTH, SWIM } from '#/workout-model/sports/sportIds';
import { CompactTile, HeroTile } from './SportTile';
import type { WorkoutTypeChoice } from './WorkoutTypePicker';
import { workoutTileLabel, workoutTypesForCreation } from './workoutTypes';

/**
 * Each inner array is a line of hero tiles, and its first id is also the React key of that line.
 */
const HERO_ROWS = [
  [RUN, BIKE],
  [SWIM, STRENGTH],
] as const;
const HINTS = new Map<number, TextKey>([
  [CROSSTRAIN, 'addCalendar.crossHint'],
  [REST_DAY, 'addCalendar.restHint'],
]);
/**
 * Widened to plain numbers so that includes takes the id of any type.
 */
const LARGE = HERO_ROWS.flat() as number[];

const LARGE_LETTERS = 1.25;
const NARROW = 360;

/** The sports as tiles: the common ones large, the others behind an expander. */
export function CalendarWorkoutPicker({ selectedId, onSelect }: WorkoutTypeChoice) {
  const theme = useXeltoTheme();
  const { width, fontScale } = useWindowDimensions();
  const [open, setOpen] = useState(false);
  const types = workoutTypesForCreation(getLocalWorkoutTypes());
  // Whatever neither a hero row nor a hint claims lands here, so a sport added to the list turns
  // up behind the expander by itself.
  const others = types.filter(({ id }) => !LARGE.includes(id) && !HINTS.has(id));
  const tile = (type: LocalWorkoutType) => ({
    glyph: sportGlyph(type.id),
    label: workoutTileLabel(type),
    selected: sameId(type.id, selectedId),
    onPress: () => onSelect(type),
  });
  return (
    <View style={styles.column}>
      <Row style={styles.heading}>
        <DataText accessibilityRole="header" kind="mediumTight" tone="muted" bold>
          {t('addCalendar.training')}
        </DataText>
        <View style={[styles.rule, { backgroundColor: theme.hairline }]} />
      </Row>
      {HERO_ROWS.map((ids, index) => {
        // At font scale 1 and width 340 the first line stays side by side and the second is
        // stacked; at font scale 1.3 both are stacked, whatever the width.
        const stacked = fontScale > LARGE_LETTERS || (index > 0 && width < NARROW);
        const Line = stacked ? View : Row;
        return (
          <Line key={ids[0]} style={stacked ? styles.column : styles.heroes}>
            {ids.map((id) => {
              // A sport that isn't in the list draws nothing, and its neighbour then takes the
              // whole line.
              const type = types.find((each) => each.id === id);
              return type && <HeroTile key={id} {...tile(type)} sportId={id} shared={!stacked} />;
            })}
          </Line>
        );
      })}
      {types.map((type) => {
        // Walking the types and not HINTS keeps these tiles in the order of the list.
        const hint = HINTS.get(type.id);
        return hint && <CompactTile key={type.id} {...tile(type)} hint={t(hint)} />;
      })}
      {others.length > 0 && (
        <CompactTile
          glyph={open ? 'ion/chevron-up' : 'mci/dots-horizontal'}
          label={t('addCalendar.other')}
          hint={t('addCalendar.otherHint')}
          expanded={open}
          onPress={() => {
            // Comes before the state change, as the layout to be animated is the one setOpen
            // causes.
            animateNextLayout();
            setOpen(!open);
          }}
        />
      )}
      {open && others.map((type) => <CompactTile key={type.id} {...tile(type)} />)}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  heading: { gap: 10 },
  rule: { flex: 1, height: 1 },
  heroes: { alignItems: 'stretch', gap: 12 },
});
