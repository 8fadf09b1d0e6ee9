/*
 * Shows the line with the position on one side and the state of the recording on the other. Before
 * the start, the position button reflects `gpsCheck` and a press asks for a new check; afterwards
 * it reflects `gpsHasFix` and a press opens the map. In focus mode the way back to the full view
 * takes its place. The row keeps no state: everything comes in as props, and presses go out
 * through callbacks.
 */
import { StyleSheet } from 'react-native';
import { contentColumn, useAppLayout } from '#/design/layout';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { xeltoFonts } from '#/design/theme/tokens';
import { localeValue, t } from '#/locale/translate';
import { type DisplayLanguage, recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecordingSport, RecordingState, RecordingStatus } from '../types';

/** What a look for the position has found, before the start. */
export interface GpsCheck {
  /**
   * Read only while the recording is idle. Once it has started, `gpsHasFix` alone decides.
   */
  status: 'unchecked' | 'checking' | 'ready' | 'error';
  /** In metres. */
  accuracy?: number;
  /** What is wrong. */
  message?: string;
}

interface StatusRowProps extends Pick<RecordingState, 'status' | 'gpsHasFix'> {
  sport: RecordingSport;
  focus: boolean;
  /**
   * Disables the position button, but not the one that leads back to the full view.
   */
  locked: boolean;
  gpsCheck: GpsCheck;
  sensorCount: number;
  numberLanguage: DisplayLanguage;
  onCheckGps?: () => void;
  onShowMap: () => void;
  /** The button that `onFullView` belongs to. */
  fullView: PressTargetProps['ref'];
  onFullView: () => void;
}

/**
 * An error reads like a check not yet made, because in both cases a press starts one.
 */
const checkTexts = {
  unchecked: 'recorder.checkGps',
  error: 'recorder.checkGps',
  checking: 'recorder.checkingGps',
  ready: 'recorder.gpsReady',
} as const;

/** Whether there is a position, and whether the recording runs. */
export function StatusRow({ fullView, ...row }: StatusRowProps) {
  const theme = useRecorderTheme();
  const { status, gpsHasFix, gpsCheck, locked } = row;
  const idle = status === 'idle';
  const checking = gpsCheck.status === 'checking';
  // An earlier `ready` counts only before the start. With status `recording`, no fix and a check
  // that was `ready`, this is false, and the button shows the text for no GPS in the subtle
  // colour.
  const located = gpsHasFix || (idle && gpsCheck.status === 'ready');
  const gpsFound = gpsHasFix ? 'GPS' : t('recorder.noGps');
  const gpsText = idle ? t(checkTexts[gpsCheck.status]) : gpsFound;
  // A heart rate recording outside focus mode has no lead button, so the status text gets the
  // whole width. After the start the visible label tells of the position while the accessible one
  // names what a press does, which is to show the map.
  return (
    <Row style={styles.row}>
      {row.focus ? (
        <LeadButton
          ref={fullView}
          icon="ion/contract-outline"
          label={t('recorder.fullView')}
          color={theme.text}
          onPress={row.onFullView}
        />
      ) : (
        row.sport !== 'heartRate' && (
          <LeadButton
            icon="ion/navigate"
            label={gpsText}
            accessibilityLabel={idle ? gpsText : t('recorder.showMap')}
            color={located ? theme.accentText : theme.textSubtle}
            disabled={locked || checking}
            onPress={() => (idle ? row.onCheckGps?.() : row.onShowMap())}
          />
        )
      )}
      <DataText
        numberOfLines={1}
        style={[
          styles.status,
          localeValue(styles.leftEnd, styles.rightEnd),
          { color: idle || status === 'recording' ? theme.textSubtle : theme.alert },
        ]}
      >
        {statusText(status, row.sensorCount, row.numberLanguage)}
      </DataText>
    </Row>
  );
}

function statusText(
  status: RecordingStatus,
  sensorCount: number,
  numberLanguage: DisplayLanguage,
): string {
  if (status === 'recording') return t('recorder.recording');
  // Whatever is neither recording nor idle reads as paused, and is drawn in the alert colour
  // above.
  if (status !== 'idle') return t('recorder.paused');
  // With 3 sensors the count is put into the text in the digits of `numberLanguage`; with 0 the
  // plain ready text appears.
  return sensorCount > 0
    ? t('recorder.sensors', { count: recorderDigits(sensorCount, numberLanguage) })
    : t('recorder.ready');
}

interface LeadButtonProps extends Pick<PressTargetProps, 'ref'> {
  icon: IconName;
  label: string;
  accessibilityLabel?: string;
  color: string;
  disabled?: boolean;
  onPress: () => void;
}

/**
 * The visible label is also the accessible one unless another is given. `press` carries the ref,
 * `disabled` and `onPress` on to the target.
 */
function LeadButton({ icon, label, accessibilityLabel = label, color, ...press }: LeadButtonProps) {
  const theme = useRecorderTheme();
  const { row } = useAppLayout();
  return (
    <PressTarget
      {...press}
      accessibilityLabel={accessibilityLabel}
      style={[styles.lead, row, press.disabled && styles.disabled]}
    >
      <Icon name={icon} size={18} color={color} />
      <DataText numberOfLines={1} style={[styles.leadText, { color: theme.text }]}>
        {label}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  row: {
    ...contentColumn,
    minHeight: 48,
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 12,
  },
  lead: { gap: 6 },
  leadText: { fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 21 },
  disabled: { opacity: 0.4 },
  leftEnd: { textAlign: 'left' },
  rightEnd: { textAlign: 'right' },
  status: { flex: 1, fontSize: 13, lineHeight: 21 },
});
