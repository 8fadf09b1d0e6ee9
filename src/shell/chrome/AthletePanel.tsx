/*
 * Draws the panel in which an athlete is picked: a scrim, a search field and a list of rows,
 * placed where the caller says. The typed text is kept here and narrows the list, and the position
 * of the selected athlete in the narrowed list decides where it opens. One animated value moves
 * scrim and panel together. Choosing, closing and opening settings are left to the callbacks.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, FlatList, StyleSheet, View } from 'react-native';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { PressTarget } from '#/design/motion/PressTarget';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { Row } from '#/design/Row';
import { NmView } from '#/design/surfaces/NmView';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { Icon } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { AthleteRow, ROW_HEIGHT } from './AthleteRow';
import { normalizeAthleteSearch } from './coachRoster';
import { type PanelPlace, type PickerColors, pickerFont } from './pickerLook';

interface AthletePanelProps {
  athletes: readonly Athlete[];
  /**
   * Undefined while nobody is selected; the list then opens at its top.
   */
  selectedId: Id | undefined;
  /**
   * Position and width of the panel, with `listHeight` as the most the list may take before it
   * scrolls.
   */
  place: PanelPlace;
  colors: PickerColors;
  searchPlaceholder: string;
  onClose: () => void;
  onSelect: (athlete: Athlete) => void;
  onOpenSettings?: (athlete: Athlete) => void;
}

/** From 0 to 1 as the panel comes in; it leaves at once, together with its modal. */
function useEntrance(): Animated.Value {
  const reduced = useReducedMotion();
  // Made in a state initializer, so that one value lives through all renders and the running
  // animation isn't lost.
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // With reduced motion the timing still runs, with no duration: it has to reach 1, or the panel
    // would stay invisible.
    const move = Animated.timing(progress, {
      toValue: 1,
      duration: reduced ? 0 : 220,
      easing: Easing.bezier(0.22, 1, 0.36, 1),
      useNativeDriver,
    });
    move.start();
    // Also runs when `reduced` changes; the next timing goes on from where the value stands.
    return () => move.stop();
  }, [reduced, progress]);
  return progress;
}

/**
 * A row and the line below it. The offsets rest on this sum, so the height of `Separator` and the
 * one in `AthleteRow` must agree with it.
 */
const rowLength = ROW_HEIGHT + StyleSheet.hairlineWidth;
/**
 * Tells the list where a row lies without measuring it, which lets it open at a row far down. If a
 * row with its line took 50, index 3 would start at 150.
 */
const rowLayout = (_: unknown, index: number) => ({
  length: rowLength,
  offset: rowLength * index,
  index,
});

export function AthletePanel({
  athletes,
  selectedId,
  place,
  colors,
  searchPlaceholder,
  onClose,
  onSelect,
  onOpenSettings,
}: AthletePanelProps) {
  const progress = useEntrance();
  const [search, setSearch] = useState('');
  // Kept in the order of `athletes`, because the filter below finds a name by its index. An
  // athlete without a name gets an empty one: no search finds them, but the full list still has
  // them.
  const names = athletes.map(({ full_name }) => normalizeAthleteSearch(full_name ?? ''));
  // Goes through the same normalizing as the names, or the two couldn't be compared. If nothing is
  // left of the text, the whole list is shown.
  const wanted = normalizeAthleteSearch(search);
  const found = wanted ? athletes.filter((_, at) => names[at]?.includes(wanted)) : athletes;
  // An index into `found`, not `athletes`, as the list scrolls by it. Index 5 opens the list at 4;
  // if the selected one is absent, -1 becomes 0 through `Math.max`. The list uses it only when it
  // mounts, so typing doesn't scroll by it.
  const chosen = found.findIndex(({ id }) => sameId(id, selectedId));
  // Turns the shared progress into a range of its own: from -8 to 0, the panel stands at -4 when
  // the progress is 0.5.
  const grow = (from: number, to: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [from, to] });

  // The scrim comes first so that the panel lies above it, and a press beside the panel closes it.
  return (
    <>
      <Animated.View style={[StyleSheet.absoluteFill, styles.scrim, { opacity: progress }]}>
        <PressTarget
          accessibilityLabel={t('dailyCheckin.close')}
          tabIndex={-1}
          onPress={onClose}
          style={styles.fill}
        />
      </Animated.View>
      <Animated.View
        style={[
          styles.panel,
          { top: place.top, left: place.left, width: place.width, opacity: progress },
          { transform: [{ translateY: grow(-8, 0) }, { scale: grow(0.97, 1) }] },
        ]}
      >
        <NmView softEdges borderRadius={14} innerStyle={[styles.frame, colors.fill]}>
          <SearchField
            value={search}
            onChange={setSearch}
            colors={colors}
            placeholder={searchPlaceholder}
          />
          {found.length === 0 ? (
            <DataText style={[styles.empty, { color: colors.quiet, fontSize: pickerFont(1.8) }]}>
              {t('native.ncd14ee9cdc71')}
            </DataText>
          ) : (
            <FlatList
              data={found}
              keyExtractor={({ id }) => String(id)}
              getItemLayout={rowLayout}
              // With its neighbour above it, so that the list is seen to go on there.
              initialScrollIndex={Math.max(0, chosen - 1)}
              showsVerticalScrollIndicator={false}
              keyboardShouldPersistTaps="handled"
              ItemSeparatorComponent={Separator}
              style={[styles.list, { maxHeight: place.listHeight }]}
              renderItem={({ item }) => (
                <RecordBoundary>
                  <AthleteRow
                    athlete={item}
                    selected={sameId(item.id, selectedId)}
                    colors={colors}
                    onSelect={onSelect}
                    onOpenSettings={onOpenSettings}
                  />
                </RecordBoundary>
              )}
            />
          )}
        </NmView>
      </Animated.View>
    </>
  );
}

interface SearchFieldProps {
  value: string;
  /**
   * Gets the full text after each edit, and an empty one from the button that clears it.
   */
  onChange: (text: string) => void;
  colors: PickerColors;
  placeholder: string;
}

/**
 * Keeps no text itself: `value` comes from the panel, which filters by the same string, so field
 * and list can't drift apart. The clearing button is there only while there is text.
 */
function SearchField({ value, onChange, colors, placeholder }: SearchFieldProps) {
  return (
    <Row style={[styles.search, { backgroundColor: colors.search }]}>
      <Icon name="ion/search" size={15} color={colors.quiet} />
      <DataTextInput
        losesNothing
        value={value}
        onChangeText={onChange}
        placeholder={placeholder}
        placeholderTextColor={colors.quiet}
        accessibilityLabel={placeholder}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        style={[styles.input, { color: colors.name, fontSize: pickerFont(1.6) }]}
      />
      {value !== '' && (
        <PressTarget
          accessibilityLabel={t('headerParity.clearSearch')}
          onPress={() => onChange('')}
          style={styles.clear}
        >
          <Icon name="ion/close-circle" size={14} color={colors.quiet} />
        </PressTarget>
      )}
    </Row>
  );
}

/**
 * Drawn between rows only, so there is none after the last.
 */
const Separator = () => <View style={styles.separator} />;

/**
 * `panel` is absolute because `place` gives it coordinates. `list` doesn't grow, so a few rows
 * make a short panel, and `maxHeight` limits a long one. In `input`, `minWidth: 0` lets the field
 * shrink to make room for the clearing button.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  scrim: { backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  panel: { position: 'absolute' },
  frame: { padding: 8, gap: 6, borderRadius: 13 },
  search: {
    minHeight: 44,
    gap: 6,
    paddingHorizontal: 8,
    borderRadius: 8,
  },
  // Its touch area reaches beyond the field's own edge.
  clear: { margin: -8 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    padding: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
    fontFamily: 'IRANSansX-Medium',
    textAlign: 'center',
  },
  list: { flexGrow: 0 },
  separator: {
    height: StyleSheet.hairlineWidth,
    marginHorizontal: 8,
    backgroundColor: 'rgba(163, 177, 198, 0.2)',
  },
  empty: { paddingVertical: 16, fontFamily: 'IRANSansX-Medium', textAlign: 'center' },
});
