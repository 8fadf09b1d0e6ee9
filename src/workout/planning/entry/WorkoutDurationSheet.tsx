import { useContext, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { ModalBase } from '#/design/sheets/ModalBase';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { DurationWheels } from './DurationWheels';

interface WorkoutDurationSheetProps {
  /** What it starts from; later ones don't reach the open sheet. */
  minutes: number;
  /** Gets minutes, of which the seconds are fractions; 0 too. */
  onConfirm: (minutes: number) => void;
  onClose: () => void;
}

/** Asks for a duration to the second. It is drawn only while it is open. */
export function WorkoutDurationSheet({
  minutes: start,
  onConfirm,
  onClose,
}: WorkoutDurationSheetProps) {
  const theme = useXeltoTheme();
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const [total, setTotal] = useState(() => Math.max(0, Math.round(start * 60) || 0));
  return (
    <ModalBase visible presentation="bottom-sheet" animationType="slide" onRequestClose={onClose}>
      <FormScrollView
        bounces={false}
        style={{ backgroundColor: theme.surface }}
        contentContainerStyle={[styles.sheet, { paddingBottom: 20 + bottomInset }]}
      >
        <View style={[styles.handle, { backgroundColor: theme.textSubtle }]} />
        <Heading style={styles.title}>{t('measurePicker.time')}</Heading>
        <DurationWheels total={total} setTotal={setTotal} />
        <DSButton
          variant="muted"
          shape="rectangular"
          label={t('durationPicker.confirm')}
          onPress={() => onConfirm(total / 60)}
          style={styles.button}
        />
        <DSButton
          variant="ghost"
          shape="rectangular"
          label={t('native.nfa7af603d430')}
          onPress={onClose}
          style={styles.button}
        />
      </FormScrollView>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 16, padding: 20, paddingTop: 10 },
  handle: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2, opacity: 0.35 },
  title: { fontSize: 18, lineHeight: 27, textAlign: 'center' },
  button: { alignSelf: 'stretch' },
});
