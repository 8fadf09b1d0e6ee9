import { StyleSheet, View } from 'react-native';
import type { AtpPhaseKey } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { setLoadPercent } from '../changes';
import { AssumedCtl, CtlStat, GlassCard, WeeklyLoadSliderCard } from '../controls/cards';
import { PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { phaseTotals, type StepProps, seasonPhases, signed } from './stepProps';

interface LoadReviewStepProps extends StepProps {
  openPhase: (phase: AtpPhaseKey) => void;
}

export function LoadReviewStep({ wizard, figures, change, openPhase }: LoadReviewStepProps) {
  const page = usePageTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const { ctlBase, projectedCtl, totalWeeks, totalTSS, avgTSS } = figures;
  const { ctlTarget } = wizard;
  const reached = projectedCtl >= ctlTarget ? page.green : page.gold;
  const phases = seasonPhases(wizard).map((phase) => ({
    phase,
    totals: phaseTotals(wizard, figures, phase.key),
  }));
  return (
    <>
      <Subtitle>{t('annualPlan.wizard.subtitles.tssReview')}</Subtitle>
      <GlassCard style={styles.table}>
        <Row style={styles.line}>
          <PageText size={10} style={styles.phase}>
            {t('native.nd3090f5be339')}
          </PageText>
          <PageText size={10} style={styles.weeks}>
            {t('annualPlan.common.weeksShort')}
          </PageText>
          <PageText size={10} style={styles.load}>
            {t('native.n1767fb507dd2')}
          </PageText>
          <PageText size={10} style={styles.load}>
            {t('native.n6c56d0544d8a')}
          </PageText>
          <View style={styles.way} />
        </Row>
        {phases.map(({ phase, totals }) => (
          <PressTarget
            key={phase.key}
            onPress={() => openPhase(phase.key)}
            style={({ pressed }) => [
              styles.line,
              row,
              { borderTopColor: page.glassBorder, opacity: pressed ? 0.7 : 1 },
              styles.ruled,
            ]}
          >
            <Row style={styles.phase}>
              <View style={[styles.dot, { backgroundColor: phase.color }]} />
              <PageText bold style={styles.name}>
                {phase.label}
              </PageText>
            </Row>
            <PageText style={styles.weeks}>{totals.totalWeeks}</PageText>
            <PageText style={styles.load}>{formatMeasure(totals.totalTSS)}</PageText>
            <PageText style={styles.load}>{formatMeasure(totals.avgTSS)}</PageText>
            <View style={styles.way}>
              <Icon name={`ion/${chevronForwardIcon}`} size={14} color={page.t3} />
            </View>
          </PressTarget>
        ))}
        <Row style={[styles.line, styles.ruled, { borderTopColor: page.glassBorder }]}>
          <PageText bold style={styles.phase}>
            {t('native.nd7fedefc4459')}
          </PageText>
          <PageText bold style={styles.weeks}>
            {totalWeeks}
          </PageText>
          <PageText bold style={styles.load}>
            {formatMeasure(totalTSS)}
          </PageText>
          <PageText bold style={styles.load}>
            {formatMeasure(avgTSS)}
          </PageText>
          <View style={styles.way} />
        </Row>
        <Row aria-hidden style={styles.shares}>
          {phases.map(({ phase, totals }) => (
            <View
              key={phase.key}
              style={{ flexGrow: totals.totalTSS, backgroundColor: phase.color }}
            />
          ))}
        </Row>
      </GlassCard>
      <WeeklyLoadSliderCard
        tssLoadPercent={wizard.loadPercent}
        avgTSS={avgTSS}
        onChange={(percent) => change((w) => setLoadPercent(w, percent))}
      />
      <AssumedCtl {...figures} />
      <Row style={styles.figures}>
        <CtlStat value={ctlBase} label={t('native.n41b41dd9e578')} />
        <CtlStat value={projectedCtl} label={t('native.nbd2905657e87')} color={reached} />
        <CtlStat value={ctlTarget} label={t('native.n6e33403a4625')} color={page.blue} />
        <CtlStat
          value={signed(Math.round(ctlTarget - projectedCtl))}
          label={t('native.nac4979762239')}
          color={reached}
        />
      </Row>
    </>
  );
}

const styles = StyleSheet.create({
  table: { gap: 0 },
  line: { alignSelf: 'stretch', gap: 4, minHeight: 40, borderRadius: 0 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth },
  phase: { flex: 2, gap: 6 },
  name: { flexShrink: 1 },
  dot: { width: 9, height: 9, borderRadius: 5 },
  weeks: { flex: 1, textAlign: 'center' },
  load: { flex: 1.5, textAlign: 'center' },
  way: { width: 14 },
  shares: { height: 5, marginTop: 8, borderRadius: 3, overflow: 'hidden', alignItems: 'stretch' },
  figures: { alignItems: 'stretch', gap: 8 },
});
