/*
 * Draws a bottom sheet in which a coach narrows the notices to some athletes. The choice belongs
 * to the parent: a press hands the complete new list of ids to `onChange`, and the sheet shows it
 * once it returns as `selectedIds`. Only the search text is kept here, and it decides which
 * options are listed, not which are chosen. An empty list of ids is the choice of all athletes, so
 * the first option just clears it.
 */
import { useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { hasId, toggleId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { NmView } from '#/design/surfaces/NmView';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { athleteName } from '#/shell/chrome/athleteName';
import { normalizeAthleteSearch } from '#/shell/chrome/coachRoster';
import { AthleteAvatar, FACE } from './AthleteAvatar';

interface AthleteFilterSheetProps {
  visible: boolean;
  /**
   * The full list; the sheet does the searching itself.
   */
  athletes: readonly Athlete[];
  /** None stands for all athletes. */
  selectedIds: readonly Id[];
  /** Called at each press: what is behind the sheet follows. */
  onChange: (ids: Id[]) => void;
  /**
   * Carries no choice, since `onChange` has already passed it on. The cross, the button and the
   * modal's own request to close all end here, so none of them can undo anything.
   */
  onClose: () => void;
}

/** Lets a coach choose any number of athletes. */
export function AthleteFilterSheet({ visible, ...choice }: AthleteFilterSheetProps) {
  // Kept above the modal and not in `Choice`, so the text doesn't depend on whether the modal
  // keeps its content while hidden. It is still there when the sheet opens again, as long as this
  // component stays mounted.
  const [search, setSearch] = useState('');
  return (
    <ModalBase
      avoidKeyboard
      presentation="bottom-sheet"
      animationType="fade"
      visible={visible}
      closeLabel={null}
      onRequestClose={choice.onClose}
      style={styles.frame}
    >
      <Choice {...choice} search={search} onSearch={setSearch} />
    </ModalBase>
  );
}

/**
 * `visible` matters to the modal alone, so the content does without it.
 */
interface ChoiceProps extends Omit<AthleteFilterSheetProps, 'visible'> {
  search: string;
  onSearch: (text: string) => void;
}

function Choice({ athletes, selectedIds, onChange, search, onSearch, onClose }: ChoiceProps) {
  const theme = useXeltoTheme();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // The search and the names go through the same normalizing, or a difference that it evens out
  // would hide a match.
  const wanted = normalizeAthleteSearch(search);
  // An empty search is part of any name and so keeps the whole list. A missing name counts as
  // empty text: such an athlete is listed until something is searched for. Chosen athletes who
  // drop out here stay chosen, because the toggling starts from `selectedIds` and not from what
  // was found.
  const found = athletes.filter(({ full_name }) =>
    normalizeAthleteSearch(full_name ?? '').includes(wanted),
  );
  // The list takes at most 0.43 of the window's height, 344 of 800, and scrolls beyond that, which
  // leaves room for the search and the button. The option for all athletes is the list's header,
  // so it remains when nothing is found. Presses count while the keyboard is open; without
  // "handled" the first one would only close it. The bottom inset is added to the padding to keep
  // the button clear of the system's own area.
  return (
    <View style={[styles.sheet, { backgroundColor: theme.surface, paddingBottom: 16 + bottom }]}>
      <Row style={styles.head}>
        <Heading style={styles.title}>{t('notices.chooseAthletes')}</Heading>
        <SheetCross hitSlop={10} onClose={onClose} />
      </Row>
      <DSInput
        losesNothing
        size="sm"
        value={search}
        onChangeText={onSearch}
        placeholder={t('notices.searchAthlete')}
        accessibilityLabel={t('notices.searchAthlete')}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        leading={<Icon name="ion/search-outline" size={18} color={theme.textMuted} />}
      />
      <FlatList
        data={found}
        extraData={selectedIds}
        keyExtractor={({ id }) => String(id)}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={{ maxHeight: 0.43 * height }}
        contentContainerStyle={styles.list}
        ListHeaderComponent={
          <FilterOption
            label={t('native.nfdca9a4dc0b5')}
            icon="ion/people-outline"
            selected={selectedIds.length === 0}
            onPress={() => onChange([])}
          />
        }
        renderItem={({ item }) => (
          <FilterOption
            label={athleteName(item)}
            avatar={item}
            selected={hasId(selectedIds, item.id)}
            onPress={() => onChange(toggleId(selectedIds, item.id))}
          />
        )}
      />
      <DSButton label={t('notices.show')} onPress={onClose} style={styles.wide} />
    </View>
  );
}

/**
 * A face wins over an icon where both are given; with neither, the outline of a person is drawn.
 */
interface FilterOptionProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  avatar?: Athlete;
  /** In place of a face. */
  icon?: IconName;
}

/** One of several that may be chosen together. */
export function FilterOption({
  label,
  selected,
  onPress,
  avatar,
  icon = 'ion/person-outline',
}: FilterOptionProps) {
  const theme = useXeltoTheme();
  // The native layout runs left to right in every language, so the order of face, name and mark is
  // mirrored by this style.
  const { row } = useAppLayout();
  // The state is given to screen readers as that of a checkbox, and to the eye by the sunken
  // surface, the border and the filled mark.
  return (
    <PressTarget
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      checked={selected}
      onPress={onPress}
      style={({ pressed }) => [styles.stretched, pressed && styles.pressed]}
    >
      <NmView
        variant={selected ? 'insetSm' : 'raisedSm'}
        borderRadius={16}
        style={selected && { borderWidth: 1, borderColor: theme.accentText }}
        innerStyle={[styles.option, row]}
      >
        {avatar ? (
          <AthleteAvatar athlete={avatar} />
        ) : (
          <View style={[styles.face, { backgroundColor: theme.surfaceSunken }]}>
            <Icon name={icon} size={18} color={theme.textMuted} />
          </View>
        )}
        <DataText numberOfLines={1} kind="large" bold style={styles.words}>
          {label}
        </DataText>
        {selected ? (
          <Icon name="ion/checkmark-circle" size={22} color={theme.accentText} />
        ) : (
          <View style={[styles.open, { borderColor: theme.textMuted }]} />
        )}
      </NmView>
    </PressTarget>
  );
}

/**
 * `minWidth: 0` lets a long name shrink and be cut to one line; otherwise it could push the mark
 * out of the row. The radius of half of `FACE` makes the icon's ground a circle.
 */
const styles = StyleSheet.create({
  stretched: { alignItems: 'stretch' },
  pressed: { opacity: 0.75 },
  words: { flex: 1, minWidth: 0 },
  frame: { maxHeight: '82%' },
  sheet: {
    flexShrink: 1,
    gap: 14,
    paddingTop: 14,
    paddingHorizontal: 16,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  head: { justifyContent: 'space-between' },
  title: { flex: 1, fontSize: 17, lineHeight: 28 },
  list: { gap: 8, padding: 4 },
  option: { minHeight: 54, gap: 12, paddingHorizontal: 12, alignItems: 'center' },
  face: {
    width: FACE,
    height: FACE,
    borderRadius: FACE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  open: { width: 20, height: 20, borderWidth: 1.5, borderRadius: 10 },
  wide: { alignSelf: 'stretch' },
});
