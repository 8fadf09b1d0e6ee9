import { StyleSheet } from 'react-native';
import { Row } from '#/design/Row';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { AtpCtlTargetGauge } from '../../gauge/AtpCtlTargetGauge';
import { CTL_GAUGE_MAX, CTL_GAUGE_MIN } from '../../gauge/geometry';
import { eventDateISO } from '../../model/events';
import { setChoices } from '../changes';
import { AssumedCtl, CtlStat, GlassCard, Tip } from '../controls/cards';
import { Label, PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { type StepProps, shownRamp, signed } from './stepProps';

export function CtlTargetStep({ wizard, figures, change }: StepProps) {
  const page = usePageTheme();
  const { aRace, ctlBase, weeksToARace, estimatedWeeklyTss, avgTSS } = figures;
  const weeklyLoad = estimatedWeeklyTss || avgTSS;
  const ramp = shownRamp(figures);
  const weeksLeft = `· ${t('native.n14ccd30a6c71', { count: weeksToARace ?? MISSING })}`;
  const tip = aRace
    ? t('native.nbd44ebd823b3', { p0: ramp, p1: formatMeasure(estimatedWeeklyTss) })
    : t('native.ne9a40ad3c6ae');
  return (
    <>
      <Subtitle>{t('annualPlan.wizard.subtitles.ctlTarget')}</Subtitle>
      <GlassCard>
        <Label style={styles.centred}>{t('native.nea1c35bef4b7')}</Label>
        <AtpCtlTargetGauge
          label={t('native.nea1c35bef4b7')}
          subtitle={t('native.n3672e85d02d4')}
          value={wizard.ctlTarget}
          min={CTL_GAUGE_MIN}
          max={CTL_GAUGE_MAX}
          onChange={(ctlTarget) => change((w) => setChoices(w, { ctlTarget }))}
        />
      </GlassCard>
      {aRace && (
        <GlassCard>
          <Label>{t('native.n6bcdb2234201')}</Label>
          <PageText bold size={14}>
            {aRace.name}
          </PageText>
          <Row style={styles.day}>
            <PageText calendar>{dayText(eventDateISO(aRace))}</PageText>
            <PageText>{weeksLeft}</PageText>
          </Row>
        </GlassCard>
      )}
      <Row style={styles.figures}>
        <CtlStat value={ctlBase} label={t('native.n867f52f0af55')} />
        <CtlStat
          value={signed(wizard.ctlTarget - ctlBase)}
          label={t('native.n5a322f5a0657')}
          color={page.green}
        />
        <CtlStat value={ramp} label={t('native.nb479e6fb3f4d')} />
        <CtlStat
          value={weeklyLoad ? formatMeasure(weeklyLoad) : MISSING}
          label={t('native.n8261f3d2d058')}
        />
      </Row>
      <AssumedCtl {...figures} />
      {!(aRace && weeksToARace === null) && <Tip>{tip}</Tip>}
    </>
  );
}

const styles = StyleSheet.create({
  day: { flexWrap: 'wrap', gap: 4 },
  centred: { textAlign: 'center' },
  figures: { alignItems: 'stretch', gap: 8 },
});
