import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { Icon } from '#/design/text/Icon';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { TRAINING_MODELS } from '../../model/phases';
import { AssumedCtl, GlassCard, SumRow } from '../controls/cards';
import { Label, PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { startingCtl } from '../wizard';
import { phaseTotals, type StepProps, seasonPhases, shownRamp } from './stepProps';

export function ConfirmStep({ wizard, figures }: Omit<StepProps, 'change'>) {
  const page = usePageTheme();
  const { aRace, totalWeeks, totalTSS, avgTSS } = figures;
  const model = TRAINING_MODELS.find(({ key }) => key === wizard.trainingModel);
  const kind = [t('native.n134b4f7ec540'), model?.label].join(' ');
  const ramp = shownRamp(figures);
  const target = { p0: wizard.ctlTarget, p1: startingCtl(wizard) };
  return (
    <>
      <Subtitle>{t('annualPlan.wizard.subtitles.confirmBuild')}</Subtitle>
      <View style={styles.ready}>
        <View style={[styles.ring, { borderColor: page.green }]}>
          <Icon name="ion/checkmark" size={34} color={page.green} />
        </View>
        <PageText bold size={17} style={styles.centred}>
          {t('native.nadc39d97a5df')}
        </PageText>
        <PageText style={styles.centred}>{t('native.nf6ede3b344b0')}</PageText>
      </View>
      <GlassCard style={styles.rows}>
        <Row style={styles.head}>
          <PageText aria-hidden size={22}>
            {MEDAL}
          </PageText>
          <View style={styles.fill}>
            <PageText bold size={15}>
              {wizard.name}
            </PageText>
            <PageText size={11}>{kind}</PageText>
          </View>
        </Row>
        <SumRow
          calendar
          icon="📅"
          label={t('native.n103613fd03b5')}
          value={dayText(wizard.startISO)}
        />
        <SumRow
          icon="⏱"
          label={t('native.n611e211b9254')}
          value={t('native.nd05f1ca5473d', { p0: totalWeeks })}
        />
        <SumRow
          icon="🎯"
          label={t('native.n3a577a2deafb')}
          value={t('native.n1a5c943cc699', target)}
        />
        {aRace && <SumRow icon="🏁" label={t('native.n6bcdb2234201')} value={aRace.name} />}
        <SumRow
          icon="📈"
          label={t('native.n48df787ac77a')}
          value={ramp === MISSING ? ramp : t('native.n5c270d23eff5', { p0: ramp })}
        />
        <SumRow icon="📊" label={t('native.n1767fb507dd2')} value={formatMeasure(totalTSS)} />
        <SumRow icon="📈" label={t('native.n4bb4bcca682c')} value={`~${formatMeasure(avgTSS)}`} />
      </GlassCard>
      <AssumedCtl {...figures} />
      <GlassCard>
        <Label>{t('native.n14e56df425a2')}</Label>
        {seasonPhases(wizard).map((phase) => {
          const totals = phaseTotals(wizard, figures, phase.key);
          const weeks = t('native.nd05f1ca5473d', { p0: totals.totalWeeks });
          const load = [formatMeasure(totals.totalTSS), 'TSS'].join(' ');
          return (
            <Row key={phase.key} style={styles.phase}>
              <View style={[styles.dot, { backgroundColor: phase.color }]} />
              <PageText bold style={styles.fill}>
                {phase.label}
              </PageText>
              <PageText>{weeks}</PageText>
              <PageText style={styles.load}>{load}</PageText>
            </Row>
          );
        })}
      </GlassCard>
    </>
  );
}

const MEDAL = '🏅';

const styles = StyleSheet.create({
  ready: { alignItems: 'center', gap: 6 },
  ring: {
    width: 68,
    height: 68,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderRadius: 34,
  },
  centred: { textAlign: 'center' },
  rows: { gap: 0 },
  head: { gap: 12, paddingBottom: 8 },
  fill: { flex: 1 },
  phase: { gap: 8 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  load: { minWidth: 84, textAlign: 'center' },
});
