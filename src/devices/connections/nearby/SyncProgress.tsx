/*
 * Shows the progress of one sync as a ring or spinner, a status line, file counts and a bar of
 * three steps. The shown kind decides the source: a ring is read from `devices.ring`, and the
 * other kinds share the job in `figures`. Both sources are turned into the same percent and step,
 * so `ProgressRing` and `StepBar` needn't know which device it is. File counts and the closing
 * hint belong to the job alone.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { uiRoles } from '#/design/theme/uiRoles';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import {
  jobProgress,
  jobStatusText,
  type Progress,
  ringProgress,
  ringStatusText,
} from './statusText';
import type { Panel } from './usePanel';

/**
 * The order matters: `StepBar` compares each position with the current step. Each name is also a
 * key under `nearby.step`.
 */
const STEPS = ['receive', 'process', 'update'] as const;

/** How far the sync of the shown device has come. */
export function SyncProgress({ panel }: { panel: Panel }) {
  const theme = useXeltoTheme();
  const { devices, figures, kind } = panel;
  const { garmin, ring } = devices;
  const isRing = kind === 'ring';
  // While the connection is being made there is no progress to draw, so a spinner stands in for
  // the ring and the step bar is left out.
  const waits = isRing ? Boolean(ring.connecting) : figures.job.phase === 'connecting';
  const progress = isRing ? ringProgress(ring) : jobProgress(figures);
  // This text is used twice: as the visible status line, which is marked live, and as the
  // accessibility label of the progress ring.
  const status = isRing ? ringStatusText(ring) : jobStatusText(figures, kind, garmin);
  return (
    <View style={[styles.panel, { backgroundColor: theme.surfaceSunken }]}>
      {waits ? (
        <NmActivityIndicator size="large" />
      ) : (
        <ProgressRing percent={progress.percent} label={status} />
      )}
      <DataText live style={[styles.status, { color: theme.text, fontFamily: theme.fontBold }]}>
        {status}
      </DataText>
      {!isRing && <FileCounts panel={panel} />}
      {!waits && <StepBar step={progress.step} />}
      {!isRing && figures.job.phase === 'complete' && (
        <DataText style={[styles.text, { color: theme.textMuted }]}>
          {t('nearby.progress.refresh')}
        </DataText>
      )}
    </View>
  );
}

/**
 * With a stroke of 6, the circle reaches 51 + 3 = 54 from its centre, which fits the 60 available
 * in the box of 120.
 */
const RADIUS = 51;
/**
 * The circumference, about 320.4, is the length that dash patterns are measured against.
 */
const AROUND = 2 * Math.PI * RADIUS;

/**
 * Draws a full grey circle and over it an arc made of one dash. At 25 percent the dash is about
 * 80.1 long, and the gap of a whole circumference keeps a second dash from appearing. The rotation
 * by -90 degrees starts the arc at the top instead of at the right. At 0 the arc is left out,
 * because its round caps could still leave a dot.
 */
function ProgressRing({ percent, label }: { percent: number; label: string }) {
  const theme = useXeltoTheme();
  // Rounding down keeps 99.6 at "99%", so 100 appears only when it has been reached. The arc
  // itself uses the exact value.
  const whole = Math.floor(percent);
  const shown = `${whole}%`;
  const circle = { cx: 60, cy: 60, r: RADIUS, strokeWidth: 6, fill: 'none' };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={whole}
      style={styles.ring}
    >
      <Svg width={120} height={120} style={StyleSheet.absoluteFill}>
        <Circle {...circle} stroke={uiRoles(theme).chartGrid} />
        {percent > 0 && (
          <Circle
            {...circle}
            stroke={theme.successText}
            strokeLinecap="round"
            strokeDasharray={[(AROUND * percent) / 100, AROUND]}
            transform="rotate(-90 60 60)"
          />
        )}
      </Svg>
      <DataText
        maxFontSizeMultiplier={1.2}
        style={[styles.percent, { color: theme.text, fontFamily: theme.fontBold }]}
      >
        {shown}
      </DataText>
    </View>
  );
}

/**
 * Splits the files by how far each has come. With received = 5, queued = 3 and done = 2 it shows 2
 * waiting, 1 preparing and 2 ready. Waiting and preparing vanish at zero, while ready stays even
 * when it is 0.
 */
function FileCounts({ panel }: { panel: Panel }) {
  const theme = useXeltoTheme();
  const { job, transferDone } = panel.figures;
  // `bytes` may be missing from a job and then counts as 0, which hides the size line. The size is
  // given in units of 1024 bytes, so 1536 bytes are shown as 2.
  const { phase, total, received, queued, done, refused, bytes = 0 } = job;
  const muted = [styles.text, { color: theme.textMuted }];
  // Without a total there is nothing to count against, so the whole block is left out.
  if (total === 0) return null;
  return (
    <>
      <DataText style={muted}>{t('nearby.progress.received', { received, total })}</DataText>
      {phase === 'receiving' && bytes > 0 && (
        <DataText style={muted}>
          {t('nearby.progress.file', { size: Math.round(bytes / 1024) })}
        </DataText>
      )}
      <Row style={styles.counts}>
        {received > queued && <Count of="waiting" value={received - queued} />}
        {queued > done && <Count of="preparing" value={queued - done} />}
        <Count of="ready" value={done} color={theme.successText} />
      </Row>
      {transferDone && phase !== 'complete' && !refused && (
        <DataText style={muted}>
          {t(queued >= received ? 'nearby.progress.offQueued' : 'nearby.progress.off')}
        </DataText>
      )}
    </>
  );
}

interface CountProps {
  /**
   * A key below `nearby.progress`, which gives the caption under the number.
   */
  of: KeyBelow<'nearby.progress'>;
  value: number;
  /**
   * Falls back to the normal text colour.
   */
  color?: string;
}

function Count({ of, value, color }: CountProps) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.count}>
      <DataText style={[styles.number, { color: color ?? theme.text, fontFamily: theme.fontBold }]}>
        {String(value)}
      </DataText>
      <DataText kind="smallLoose" tone="muted" style={styles.caption}>
        {t(`nearby.progress.${of}`)}
      </DataText>
    </View>
  );
}

/**
 * Colours each segment up to and including the current one. Steps count from 0, so step 1 lights
 * "receive" and "process" but not "update".
 */
function StepBar({ step }: Pick<Progress, 'step'>) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.steps}>
      {STEPS.map((name, at) => (
        <View key={name} style={styles.step}>
          <View
            style={[
              styles.segment,
              { backgroundColor: at <= step ? theme.successText : uiRoles(theme).chartGrid },
            ]}
          />
          <DataText kind="smallLoose" tone="muted" style={styles.caption}>
            {t(`nearby.step.${name}`)}
          </DataText>
        </View>
      ))}
    </Row>
  );
}

/**
 * The size of `ring` has to match the `Svg` in `ProgressRing`, whose circle is centred at 60, 60.
 * The drawing is positioned absolutely, which leaves `ring` to centre the percentage over it.
 */
const styles = StyleSheet.create({
  panel: { alignItems: 'center', gap: 12, padding: 20, borderRadius: dsRadii.r4 },
  ring: { width: 120, height: 120, alignItems: 'center', justifyContent: 'center' },
  percent: { fontSize: 26 },
  status: { fontSize: 16, lineHeight: 26, textAlign: 'center' },
  text: { fontSize: 14, lineHeight: 22, textAlign: 'center' },
  counts: { alignSelf: 'stretch', gap: 8 },
  count: { flex: 1, alignItems: 'center' },
  number: { fontSize: 26 },
  caption: { textAlign: 'center' },
  steps: { alignSelf: 'stretch', gap: 6 },
  step: { flex: 1, gap: 6 },
  segment: { height: 5, borderRadius: 3 },
});
