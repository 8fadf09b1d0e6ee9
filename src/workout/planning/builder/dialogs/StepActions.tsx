import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetAction } from '#/design/sheets/SheetAction';
import type { IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

const icons = {
  edit: 'ion/create-outline',
  duplicate: 'ion/copy-outline',
  up: 'ion/arrow-up',
  down: 'ion/arrow-down',
  delete: 'ion/trash-outline',
} satisfies Record<string, IconName>;

interface StepActionsProps {
  /** Of the step; screen readers call the sheet by it. */
  name: string;
  /** What is missing can't be done with this step. */
  actions: Partial<Record<keyof typeof icons, () => void>>;
  onClose: () => void;
}

/** What can be done with a step of the list. */
export function StepActions({ name, actions, onClose }: StepActionsProps) {
  const theme = useXeltoTheme();
  const paddingBottom = 16 + (useContext(SafeAreaInsetsContext)?.bottom ?? 0);
  return (
    <ModalBase
      visible
      presentation="bottom-sheet"
      animationType="fade"
      accessibilityLabel={name}
      onRequestClose={onClose}
    >
      <View style={[styles.panel, { backgroundColor: theme.surfaceRaised, paddingBottom }]}>
        {(Object.keys(icons) as (keyof typeof icons)[]).map((action) => (
          <SheetAction
            key={action}
            label={t(`builderParity.${action}`)}
            icon={icons[action]}
            danger={action === 'delete'}
            disabled={!actions[action]}
            onPress={() => {
              onClose();
              actions[action]?.();
            }}
          />
        ))}
      </View>
    </ModalBase>
  );
}

const styles = StyleSheet.create({ panel: { gap: 8, padding: 16 } });
