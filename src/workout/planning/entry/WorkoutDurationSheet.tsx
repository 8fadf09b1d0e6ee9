import { useContext, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DSButton } from '#/design/controls/DSButton';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { type ClockPart, ClockWheels } from './ClockWheels';

const DAY_HOURS = 24;

const units = {
  hours: { seconds: 3600, of: (total: number) => Math.floor(total / 3600) },
  minutes: { seconds: 60, of: (total: number) => Math.floor(total / 60) % 60 },
  seconds: { seconds: 1, of: (total: number) => total % 60 },
};

interface WorkoutDurationSheetProps {
  /** What it starts from; later ones don't reach the open sheet. */
  minutes: number;
  /** Gets minutes, of which the seconds are fractions; 0 too. */
  onConfirm: (minutes: number) => void;
  onClose: () => void;
  /** For what isn't a whole workout. */
  title?: string;
}

/** Asks for a duration to the second. It is drawn only while it is open. */
export function WorkoutDurationSheet({
  minutes: start,
  onConfirm,
  onClose,
  title = t('measurePicker.time'),
}: WorkoutDurationSheetProps) {
  const theme = useXeltoTheme();
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const [total, setTotal] = useState(() => Math.max(0, Math.round(start * 60) || 0));
  // Whoever turns back from a long duration still finds it on the wheel.
  const [mostHours] = useState(Math.max(DAY_HOURS, units.hours.of(total)));
  const part = (unit: keyof typeof units, last: number): ClockPart => ({
    caption: t(`durationPicker.${unit}`),
    value: units[unit].of(total),
    last,
    // Two wheels may turn at once.
    onChange: (at) => setTotal((now) => now + (at - units[unit].of(now)) * units[unit].seconds),
  });
  return (
    <ModalBase visible presentation="bottom-sheet" animationType="slide" onRequestClose={onClose}>
      <ScrollView
        bounces={false}
        style={{ backgroundColor: theme.surface }}
        contentContainerStyle={[styles.sheet, { paddingBottom: 20 + bottomInset }]}
      >
        <View style={[styles.handle, { backgroundColor: theme.textSubtle }]} />
        <DataText
          accessibilityRole="header"
          style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}
        >
          {title}
        </DataText>
        <DataText aria-live="polite" style={[styles.total, { color: theme.text }]}>
          {SecToHMS(total)}
        </DataText>
        <ClockWheels
          fontSize={28}
          parts={[part('hours', mostHours), part('minutes', 59), part('seconds', 59)]}
        />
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
      </ScrollView>
    </ModalBase>
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 16, padding: 20, paddingTop: 10 },
  handle: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2, opacity: 0.35 },
  title: { fontSize: 18, lineHeight: 27, textAlign: 'center' },
  total: {
    fontFamily: xeltoFonts.numberBold,
    fontSize: 40,
    lineHeight: 52,
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
  },
  button: { alignSelf: 'stretch' },
});
