import { StyleSheet, View } from 'react-native';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { SheetAction } from '#/design/sheets/SheetAction';
import type { IconName } from '#/design/text/Icon';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

interface Look {
  label: TextKey;
  icon: IconName;
  danger?: boolean;
  testID?: string;
}

/** All that can be done with a workout, in the order of the sheet. */
const looks = {
  edit: { label: 'native.nbba3f70b5470', icon: 'ion/create-outline' },
  compare: { label: 'native.ne4fdcb6234a9', icon: 'ion/git-compare-outline' },
  addToLibrary: { label: 'native.nbeab09af3eef', icon: 'ion/folder-outline' },
  download: { label: 'native.n2ed0e1c031d4', icon: 'ion/download-outline' },
  sendToGarmin: { label: 'workoutDetail.sendToGarmin', icon: 'ion/bluetooth-outline' },
  sendToIgp: {
    label: 'workoutDetail.sendToIgp',
    icon: 'ion/bluetooth-outline',
    testID: 'send-igp-workout',
  },
  sendToDevice: { label: 'native.n18fc93d1aee9', icon: 'ion/hardware-chip-outline' },
  delete: { label: 'native.n4c9e4ec9060c', icon: 'ion/trash-outline', danger: true },
} satisfies Record<string, Look>;

interface SheetEntry {
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
}

/** What is missing or false can't be done with this workout, or not yet. */
export type SheetEntries = Partial<Record<keyof typeof looks, SheetEntry | false>>;

interface WorkoutActionsSheetProps {
  visible: boolean;
  /** The workout's. */
  title: string | null | undefined;
  entries: SheetEntries;
  onClose: () => void;
}

/** Offers what can be done with a workout. */
export function WorkoutActionsSheet({
  visible,
  title,
  entries,
  onClose,
}: WorkoutActionsSheetProps) {
  return (
    <DSBottomSheet
      visible={visible}
      onClose={onClose}
      title={t('native.n9c1d6d71c9b1')}
      subtitle={title || t('native.na041e3a60046')}
    >
      <View style={styles.entries}>
        {Object.entries<Look>(looks).map(([key, { label, ...look }]) => {
          const entry = entries[key as keyof typeof looks];
          if (!entry) return null;
          const press = () => {
            onClose();
            entry.onPress();
          };
          return <SheetAction key={key} {...look} {...entry} label={t(label)} onPress={press} />;
        })}
      </View>
    </DSBottomSheet>
  );
}

const styles = StyleSheet.create({ entries: { gap: 8, paddingBottom: 12 } });
