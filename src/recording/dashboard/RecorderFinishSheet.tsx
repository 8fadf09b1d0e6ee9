/*
 * Asks for confirmation before a recording is ended, showing the elapsed time and, for sports
 * other than heart rate, the distance. Opening the sheet starts the wait in `useIsSettled`, and
 * until it is over the footer buttons ignore touches. Confirming only calls back to the parent,
 * which answers through `saving`: that puts the confirm button into its loading state and shuts
 * the ways back. A custom memo comparison keeps the sheet from rendering on new props while it
 * stays closed.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { after } from '#/platform/after';
import { type DisplayLanguage, decimals, formatTime, recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import { fieldLabel } from '../preferences/preferences';
import type { RecordingSport } from '../types';
import { DOUBLE_PRESS_MS } from './ActionRow';

interface RecorderFinishSheetProps {
  visible: boolean;
  /** The recording is being finished: nothing leads back any more. */
  saving: boolean;
  elapsedTime: number;
  /**
   * In metres: it is divided by 1000 for the display, so 12345 goes to `decimals` as 12.345.
   */
  distance: number;
  sport: RecordingSport;
  numberLanguage: DisplayLanguage;
  onClose: () => void;
  onConfirm: () => void;
}

/** False at first: its buttons come to stand where the one was that opened it. */
function useIsSettled(visible: boolean): boolean {
  const [settled, setSettled] = useState(false);
  // Resets during rendering, so that the next opening starts unsettled from its first render. In
  // an effect, the old true could show through for a moment. The check of `settled` keeps this
  // from looping.
  if (!visible && settled) setSettled(false);
  // The wait starts anew on each opening. What `after` returns becomes the effect's cleanup, run
  // when `visible` changes or the sheet unmounts.
  useEffect(
    () => (visible ? after(DOUBLE_PRESS_MS, () => setSettled(true)) : undefined),
    [visible],
  );
  return settled;
}

/** A closed sheet doesn't follow the clock. */
const isClosed = (before: RecorderFinishSheetProps, now: RecorderFinishSheetProps): boolean =>
  !before.visible && !now.visible;

/**
 * `isClosed` replaces the usual comparison of props. While the sheet is open, it renders whenever
 * the parent does, even with equal props. While it stays closed, new figures and callbacks are
 * passed over, and the render that opens it takes in the latest ones.
 */
export const RecorderFinishSheet = memo(function RecorderFinishSheet({
  visible,
  saving,
  elapsedTime,
  distance,
  sport,
  numberLanguage,
  onClose,
  onConfirm,
}: RecorderFinishSheetProps) {
  const theme = useRecorderTheme();
  const settled = useIsSettled(visible);
  // The label doubles as the React key below, so two figures must not share one.
  const figures = [
    { label: t('recorder.end.time'), value: formatTime(elapsedTime) },
    ...(sport === 'heartRate'
      ? []
      : [{ label: fieldLabel('distance'), value: `${decimals(distance / 1000, 2)} km` }]),
  ];
  // `saving || onClose()` drops close requests that come from the sheet itself during saving, as
  // the disabled back button does for presses.
  return (
    <DSBottomSheet
      visible={visible}
      onClose={() => saving || onClose()}
      title={t('recorder.end.title')}
      footer={
        <View style={[styles.buttons, !settled && styles.untouchable]}>
          <DSButton
            size="lg"
            testID="confirm-finish-recording"
            label={t('recorder.end.save')}
            loading={saving}
            onPress={onConfirm}
            style={styles.wide}
          />
          <DSButton
            variant="ghost"
            label={t('recorder.end.back')}
            disabled={saving}
            onPress={onClose}
            style={styles.wide}
          />
        </View>
      }
    >
      <View style={styles.body}>
        <View style={[styles.badge, { backgroundColor: theme.accentSoft }]}>
          <Icon name="mci/flag-checkered" size={30} color={theme.accentText} />
        </View>
        <DataText style={[styles.question, { color: theme.text }]}>
          {t('recorder.end.question')}
        </DataText>
        <DataText style={[styles.text, { color: theme.textSubtle }]}>
          {t('recorder.end.body')}
        </DataText>
        <Row style={[styles.figures, { backgroundColor: theme.surfaceSunken }]}>
          {figures.map(({ label, value }) => (
            <View key={label} style={styles.figure}>
              <DataText
                numberOfLines={1}
                adjustsFontSizeToFit
                style={[styles.value, { color: theme.text }]}
              >
                {recorderDigits(value, numberLanguage)}
              </DataText>
              <DataText style={[styles.label, { color: theme.textSubtle }]}>{label}</DataText>
            </View>
          ))}
        </Row>
      </View>
    </DSBottomSheet>
  );
}, isClosed);

/**
 * `flex: 1` with `minWidth: 0` gives the figures equal widths and lets a long value shrink instead
 * of pushing its neighbour. `untouchable` changes nothing visible, so the buttons don't flicker as
 * they settle.
 */
const styles = StyleSheet.create({
  body: { alignItems: 'center', gap: 10, paddingVertical: 8 },
  badge: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
  },
  question: { fontFamily: xeltoFonts.bold, fontSize: 20, lineHeight: 31, textAlign: 'center' },
  text: { fontSize: 13, lineHeight: 21, textAlign: 'center' },
  figures: { alignSelf: 'stretch', gap: 8, padding: 12, borderRadius: 16 },
  figure: { flex: 1, minWidth: 0, alignItems: 'center' },
  value: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 26,
    lineHeight: 37,
    textAlign: 'center',
  },
  label: { fontSize: 12, lineHeight: 19 },
  buttons: { flex: 1, gap: 6 },
  untouchable: { pointerEvents: 'none' },
  wide: { alignSelf: 'stretch' },
});
