import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { t } from '#/locale/translate';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecorderPreferences } from '../preferences/preferences';
import { RecorderSettings } from '../preferences/RecorderSettings';
import type { RecordingSport } from '../types';
import { sportIcons } from './sportIcons';

export type Options = 'settings' | 'sport';

interface OptionsSheetProps {
  open: Options | null;
  onClose: () => void;
  preferences: RecorderPreferences;
  onPreferences: (patch: Partial<RecorderPreferences>) => void;
  running: boolean;
  structured: boolean;
  sport: RecordingSport;
  onSport: ((sport: RecordingSport) => void) | undefined;
  onHistory: (() => void) | undefined;
}

export function OptionsSheet({ open, onClose, ...props }: OptionsSheetProps) {
  // Stays what it is while it slides out.
  const [shown, setShown] = useState<Options>('settings');
  if (open && open !== shown) setShown(open);
  const { sport } = props;
  const then = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <DSBottomSheet
      visible={open !== null}
      onClose={onClose}
      title={t(shown === 'sport' ? 'recorder.chooseSport' : 'recorder.settings')}
    >
      {shown === 'sport' ? (
        <View accessibilityRole="radiogroup">
          {(['cycling', 'running'] as const).map((each) => (
            <OptionRow
              key={each}
              icon={sportIcons[each]}
              label={t(`recorder.sport.${each}`)}
              checked={each === sport}
              onPress={then(() => props.onSport?.(each))}
            />
          ))}
        </View>
      ) : (
        <>
          <OptionRow
            icon="ion/time-outline"
            label={t('recorder.savedRecordings')}
            onPress={then(() => props.onHistory?.())}
          />
          <RecorderSettings
            value={props.preferences}
            onChange={props.onPreferences}
            running={props.running}
            structured={props.structured}
          />
        </>
      )}
    </DSBottomSheet>
  );
}

interface OptionRowProps {
  icon: IconName;
  label: string;
  /** Of a choice; an action has none. */
  checked?: boolean;
  onPress: () => void;
}

function OptionRow({ icon, label, checked, onPress }: OptionRowProps) {
  const theme = useRecorderTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const end: IconName | undefined =
    checked === undefined ? `ion/${chevronForwardIcon}` : checked ? 'ion/checkmark' : undefined;
  return (
    <PressTarget
      accessibilityRole={checked === undefined ? 'button' : 'radio'}
      accessibilityLabel={label}
      checked={checked}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        row,
        { borderBottomColor: theme.hairline, opacity: pressed ? 0.7 : 1 },
      ]}
    >
      <Icon name={icon} size={22} color={theme.accentText} />
      <DataText style={[styles.label, { color: theme.text }]}>{label}</DataText>
      {end && <Icon name={end} size={18} color={theme.textSubtle} />}
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  option: {
    alignSelf: 'stretch',
    minHeight: 56,
    gap: 12,
    borderBottomWidth: 1,
    borderRadius: 0,
  },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
