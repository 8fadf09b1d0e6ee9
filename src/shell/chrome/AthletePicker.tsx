/*
 * Turns a press on the trigger into an open panel and a choice in that panel into a callback. The
 * state place is both the panel's position and the open flag: a press measures the wrapper,
 * placePanel works out where the panel goes, and the modal shows for as long as a place is set.
 * Dismissing the panel, choosing an athlete, going to the settings and becoming disabled each
 * clear it. The chosen athlete is not kept here; it is looked up from value on each render, so the
 * caller has to pass the new value back.
 */
import { type ComponentRef, type ReactNode, useRef, useState } from 'react';
import { Dimensions, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { PressTarget } from '#/design/motion/PressTarget';
import { AppModal } from '#/design/sheets/AppModal';
import { t } from '#/locale/translate';
import { AthletePanel } from './AthletePanel';
import { AthletePickerFace } from './AthletePickerFace';
import { type PanelPlace, pickerColors, placePanel } from './pickerLook';

interface AthletePickerProps {
  athletes: readonly Athlete[];
  value: Id | null | undefined;
  onSelect: (athlete: Athlete) => void;
  /** Gives each row a way to the athlete's settings. */
  onOpenSettings?: (athlete: Athlete) => void;
  placeholder?: string;
  searchPlaceholder?: string;
  /** In place of the picker's own face. */
  triggerContent?: ReactNode;
  disabled?: boolean;
  dark?: boolean;
  style?: StyleProp<ViewStyle>;
  minWidth?: number;
  compactRect?: boolean;
}

/** Opens a panel under itself in which a coach finds and chooses an athlete. */
export function NmAthleteSlideDown({
  athletes,
  value,
  onSelect,
  onOpenSettings,
  placeholder = t('native.nbfddea31e17d'),
  searchPlaceholder = t('native.ncd9912901017'),
  triggerContent,
  disabled = false,
  dark = false,
  style,
  minWidth = 100,
  compactRect = false,
}: AthletePickerProps) {
  // measureInWindow needs a real native view behind this ref. The wrapper is therefore marked
  // collapsable={false}, as Android may otherwise flatten it away.
  const wrapper = useRef<ComponentRef<typeof View>>(null);
  /** Nothing while the panel is closed. */
  const [place, setPlace] = useState<PanelPlace>();
  // Setting state during render makes React render again at once, before the children appear. The
  // check on place ends the loop after one turn, and the panel stays closed when the picker is
  // enabled again.
  if (disabled && place) setPlace(undefined);

  const close = () => setPlace(undefined);
  // Measured on each press, so the panel follows the wrapper after scrolling or a change of
  // layout. The panel hangs from the bottom edge: a wrapper at y 100 with height 44 gives 144.
  const open = () =>
    wrapper.current?.measureInWindow((_x, y, _width, height) =>
      setPlace(placePanel(y + height, Dimensions.get('window'))),
    );
  // An id that matches nobody leaves this undefined, and the placeholder then serves as text and
  // as accessibility label.
  const selected = athletes.find(({ id }) => sameId(id, value));
  const colors = pickerColors(dark);
  return (
    <View ref={wrapper} collapsable={false} style={[styles.wrapper, style]}>
      <PressTarget
        accessibilityLabel={selected?.full_name || placeholder}
        expanded={place !== undefined}
        disabled={disabled}
        onPress={open}
        style={styles.trigger}
      >
        {triggerContent ?? (
          <AthletePickerFace
            name={selected?.full_name}
            placeholder={placeholder}
            open={place !== undefined}
            colors={colors}
            minWidth={minWidth}
            borderRadius={compactRect ? 8 : 14}
          />
        )}
      </PressTarget>
      <AppModal
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        visible={place !== undefined}
        onRequestClose={close}
        accessibilityLabel={t('tabs.athletes')}
      >
        {place && (
          <AthletePanel
            athletes={athletes}
            selectedId={selected?.id}
            place={place}
            colors={colors}
            searchPlaceholder={searchPlaceholder}
            onClose={close}
            onSelect={(athlete) => {
              onSelect(athlete);
              close();
            }}
            onOpenSettings={
              onOpenSettings &&
              ((athlete) => {
                close();
                onOpenSettings(athlete);
              })
            }
          />
        )}
      </AppModal>
    </View>
  );
}

const styles = StyleSheet.create({
  wrapper: { flexShrink: 1, maxWidth: '100%', minHeight: 44 },
  trigger: { minHeight: 44, alignItems: 'stretch' },
});
