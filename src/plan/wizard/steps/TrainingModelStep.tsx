import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataTextInput } from '#/design/text/DataTextInput';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { typedNumber } from '#/locale/typedNumber';
import { type AtpPhaseDef, TRAINING_MODELS, type TrainingModel } from '../../model/phases';
import { setChoices, setPhaseWeeks, setRecoveryCycle } from '../changes';
import { GlassCard } from '../controls/cards';
import { Label, PageText, Subtitle } from '../controls/PageText';
import { usePageTheme } from '../controls/pageTheme';
import { type StepProps, seasonPhases } from './stepProps';

export function TrainingModelStep({ wizard, figures, change }: StepProps) {
  const page = usePageTheme();
  const { requiredWeeks, totalWeeks, weeksMatch } = figures;
  const target = requiredWeeks !== null && t('native.naa1b84d85232', { p0: requiredWeeks });
  const total = t('native.nd05f1ca5473d', { p0: totalWeeks }) + (target || '');
  return (
    <>
      <Label>{t('annualPlan.monitor.recoveryCycle')}</Label>
      <Row accessibilityRole="radiogroup" style={styles.cycles}>
        {([3, 4] as const).map((cycle) => {
          const chosen = cycle === wizard.recoveryCycle;
          return (
            <PressTarget
              key={cycle}
              accessibilityRole="radio"
              checked={chosen}
              onPress={() => change((w) => setRecoveryCycle(w, cycle))}
              style={[styles.cycle, { backgroundColor: chosen ? page.pink : page.bg3 }]}
            >
              <PageText bold color={chosen ? page.onPink : page.t2}>
                {t(`annualPlan.monitor.cycle${cycle}`)}
              </PageText>
            </PressTarget>
          );
        })}
      </Row>
      <Subtitle>{t('annualPlan.wizard.subtitles.trainingModel')}</Subtitle>
      <View accessibilityRole="radiogroup" style={styles.models}>
        {TRAINING_MODELS.map(({ key, emoji }) => (
          <ModelCard
            key={key}
            name={key}
            emoji={emoji}
            chosen={key === wizard.trainingModel}
            onPress={() => change((w) => setChoices(w, { trainingModel: key }))}
          />
        ))}
      </View>
      <GlassCard>
        <Label>{t('native.ncf7a1624bbf3')}</Label>
        {seasonPhases(wizard).map((phase) => (
          <PhaseWeeks
            key={phase.key}
            phase={phase}
            count={wizard.phaseWeekCounts[phase.key]}
            onChange={(weeks) => change((w) => setPhaseWeeks(w, phase.key, weeks))}
          />
        ))}
        <Row style={styles.total}>
          <PageText style={styles.fill}>{t('native.nd7fedefc4459')}</PageText>
          <PageText bold size={13} color={weeksMatch ? page.t1 : page.pink}>
            {total}
          </PageText>
        </Row>
        {!weeksMatch && (
          <PageText live color={page.pink}>
            {[t('native.nddbce7367102'), requiredWeeks, t('native.n857bb6273f9d')].join(' ')}
          </PageText>
        )}
      </GlassCard>
    </>
  );
}

interface ModelCardProps {
  name: TrainingModel['key'];
  emoji: string;
  chosen: boolean;
  onPress: () => void;
}

function ModelCard({ name, emoji, chosen, onPress }: ModelCardProps) {
  const page = usePageTheme();
  const { row } = useAppLayout();
  const look = chosen
    ? { backgroundColor: 'rgba(223,32,99,0.08)', borderColor: 'rgba(223,32,99,0.35)' }
    : { backgroundColor: page.bg2, borderColor: page.glassBorder };
  return (
    <PressTarget
      accessibilityRole="radio"
      checked={chosen}
      onPress={onPress}
      style={[styles.model, row, look]}
    >
      <View style={[styles.ring, { borderColor: chosen ? PINK : page.glassBorder }]}>
        {chosen && <View style={styles.dot} />}
      </View>
      <View style={styles.fill}>
        <PageText bold size={14}>
          {t(`annualPlan.trainingModels.${name}.label`)}
        </PageText>
        <PageText size={11}>{t(`annualPlan.trainingModels.${name}.description`)}</PageText>
      </View>
      <PageText aria-hidden size={20}>
        {emoji}
      </PageText>
    </PressTarget>
  );
}

interface PhaseWeeksProps {
  phase: AtpPhaseDef;
  count: number;
  onChange: (weeks: number) => void;
}

function PhaseWeeks({ phase, count, onChange }: PhaseWeeksProps) {
  const page = usePageTheme();
  /** While it is written. What is no number of weeks brings back the one before. */
  const [typed, setTyped] = useState<{ text: string; before: number }>();
  const type = (text: string) => {
    const before = typed?.before ?? count;
    setTyped({ text, before });
    const weeks = typedNumber(text) ?? before;
    onChange(Number.isInteger(weeks) && weeks >= 0 ? weeks : before);
  };
  const stepper = (sign: '−' | '+', weeks: number) => (
    <PressTarget
      accessibilityLabel={`${phase.label} ${sign}`}
      disabled={weeks < 0}
      onPress={() => {
        setTyped(undefined);
        onChange(weeks);
      }}
      style={({ pressed }) => ({ opacity: weeks < 0 ? 0.35 : pressed ? 0.6 : 1 })}
    >
      <PageText bold size={18} color={page.pink}>
        {sign}
      </PageText>
    </PressTarget>
  );
  return (
    <Row style={styles.phase}>
      <View style={[styles.phaseDot, { backgroundColor: phase.color }]} />
      <PageText bold size={13} numberOfLines={1} style={styles.fill}>
        {phase.label}
      </PageText>
      <View style={styles.stepper}>
        {stepper('−', count - 1)}
        <DataTextInput
          accessibilityLabel={`${phase.label} — ${t('annualPlan.common.weeksShort')}`}
          keyboardType="number-pad"
          maxLength={2}
          selectTextOnFocus
          value={typed?.text ?? String(count)}
          onChangeText={type}
          onBlur={() => setTyped(undefined)}
          style={[styles.weeks, { backgroundColor: page.bg3, color: page.t1 }]}
        />
        {stepper('+', count + 1)}
      </View>
      <PageText size={11}>{t('native.n082dd4243ac7', { count })}</PageText>
    </Row>
  );
}

const PINK = '#DF2063';

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cycles: { gap: 8 },
  cycle: { flex: 1, borderRadius: 12, paddingHorizontal: 8 },
  models: { gap: 8 },
  model: { gap: 12, padding: 14, borderWidth: 1, borderRadius: 16 },
  ring: {
    width: 19,
    height: 19,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 10,
  },
  dot: { width: 9, height: 9, borderRadius: 5, backgroundColor: PINK },
  phase: { gap: 8 },
  phaseDot: { width: 10, height: 10, borderRadius: 5 },
  /** Less stands at the left in every language, as on sliders. */
  stepper: { flexDirection: 'row', alignItems: 'center' },
  weeks: {
    width: 48,
    height: 44,
    borderRadius: 10,
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 14,
  },
  total: { gap: 8 },
});
