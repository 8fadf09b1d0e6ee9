/*
 * Frames the settings form of a chart in a bottom sheet, with the save and close buttons and the
 * last failure in its footer. Busy state, error and the way to close come from what useSettingSave
 * returns, while the fields come from the caller as children. Pressing save only calls onSave, so
 * the caller has to start the saving itself. The chip row, the problem text and the heading are
 * parts from which such forms can be built.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { inertProps } from '#/platform/inert';
import type { SettingSave } from './useSettingSave';

interface SettingSheetProps {
  visible: boolean;
  title: string;
  subtitle?: string;
  /**
   * Has to come from the same useSettingSave call that onSave saves with, or busy and error would
   * tell of another save.
   */
  saving: SettingSave;
  /** False while what is chosen can't be saved. */
  valid?: boolean;
  onSave: () => void;
  children: ReactNode;
}

/** The sheet in which a chart is set up. */
export function SettingSheet({
  visible,
  title,
  subtitle,
  saving: { busy, error, close },
  valid = true,
  onSave,
  children,
}: SettingSheetProps) {
  // One close serves both the sheet and its second button, and useSettingSave makes it do nothing
  // while busy. A refused save leaves the children mounted, so what was typed is still there for
  // another try.
  return (
    <DSBottomSheet
      visible={visible}
      title={title}
      subtitle={subtitle}
      onClose={close}
      footer={
        <View style={styles.footer}>
          {error && <SettingProblem>{error}</SettingProblem>}
          <Row style={styles.buttons}>
            <DSButton
              label={t(busy ? 'native.na143258455bb' : 'native.n5f65ccdf701b')}
              disabled={busy || !valid}
              onPress={onSave}
              style={styles.button}
            />
            <DSButton
              variant="glass"
              label={t('native.nfa7af603d430')}
              disabled={busy}
              onPress={close}
              style={styles.button}
            />
          </Row>
        </View>
      }
    >
      {/* What is changed while it is being saved would be lost. */}
      <View {...inertProps(busy)} style={[styles.content, busy && styles.held]}>
        {children}
      </View>
    </DSBottomSheet>
  );
}

interface ChipSelectProps<Value extends string | number> {
  label: string;
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
}

/** A named row of options, which scrolls where they are many. */
export function ChipSelect<Value extends string | number>({
  label,
  options,
  value,
  onChange,
}: ChipSelectProps<Value>) {
  // Up to three options stand in the row without scrolling; from the fourth on it scrolls.
  const theme = useXeltoTheme();
  return (
    <View style={styles.choice}>
      <ChartText style={[styles.label, { color: theme.textMuted }]}>{label}</ChartText>
      <DSSegmented
        size="sm"
        accessibilityLabel={label}
        scrollable={options.length > 3}
        options={options}
        value={value}
        onChange={onChange}
      />
    </View>
  );
}

/** Why something can't be done, said aloud as soon as it stands there. */
export function SettingProblem({ children }: { children: string }) {
  const { errorText: color } = useXeltoTheme();
  return (
    <ChartText accessibilityRole="alert" style={[styles.error, { color }]}>
      {children}
    </ChartText>
  );
}

/**
 * Marked as a header for screen readers, so that the parts of a long form can be told apart by
 * ear.
 */
export function SettingHeading({ children }: { children: string }) {
  const theme = useXeltoTheme();
  return (
    <ChartText accessibilityRole="header" style={[styles.heading, { color: theme.text }]}>
      {children}
    </ChartText>
  );
}

const styles = StyleSheet.create({
  footer: { flex: 1, gap: 8 },
  error: { fontSize: 12, lineHeight: 20 },
  buttons: { gap: 12 },
  button: { flex: 1 },
  content: { gap: 14, paddingVertical: 8 },
  held: { opacity: 0.6 },
  choice: { gap: 6 },
  label: { fontSize: 12, lineHeight: 20, fontWeight: '700' },
  heading: { marginTop: 10, fontSize: 14, lineHeight: 22, fontWeight: '700' },
});
