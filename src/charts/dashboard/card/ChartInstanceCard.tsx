import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { useCardChoice } from '#/charts/render/card/cardChoices';
import { useChartCardTheme } from '#/charts/render/card/chartCardTheme';
import type { PowerInterval } from '#/charts/render/data/powerProfileRanges';
import { ChartName } from '#/charts/render/touch/chartName';
import { useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';
import { chartUnitName, resolveChartDisplay } from '../definitions';
import { ChartReferenceGuide } from '../guides/ChartReferenceGuide';
import { isConfigurable } from '../layout/items';
import { ChartNotes } from './ChartNotes';
import { type ChartBodyProps, renderChartBody } from './chartBodies';

type Shared = Omit<ChartBodyProps, 'headerActions' | 'onPowerProfileDurationSelect'>;

interface ChartInstanceCardProps extends Shared {
  /** The days that the chart shows. */
  periodCaption?: string;
  /** Only where the chart may be taken away: one press does it. */
  onRemove?: () => void;
  /** Only of a load chart. */
  onRecalculate?: () => void;
}

/** A chart of the user's with its name, its days and what can be done with it. */
export function ChartInstanceCard({
  periodCaption,
  onRemove,
  onRecalculate,
  ...body
}: ChartInstanceCardProps) {
  const { entry, dateRange, onSettingsPress } = body;
  const [duration, setDuration] = useCardChoice<PowerInterval | undefined>('duration', undefined);
  const { title } = resolveChartDisplay(entry);
  const isLoad = entry.chart_type === 'pmc_report';
  const actions = (
    <Row style={styles.actions}>
      <ChartReferenceGuide compact type={String(entry.chart_type)} setting={entry.setting}>
        <ChartNotes entry={entry} selectedDuration={duration} />
      </ChartReferenceGuide>
      {onSettingsPress && isConfigurable(entry) && (
        <ChartIconButton
          outside
          name="ion/settings-outline"
          label={t('native.n9d0b5bb9e526', { p0: title })}
          onPress={onSettingsPress}
        />
      )}
      {onRecalculate && (
        <ChartIconButton
          outside
          name="ion/sync-outline"
          label={t('charts.pmcRecalculate.buttonTitle')}
          onPress={onRecalculate}
        />
      )}
      {onRemove && (
        <ChartIconButton
          name="ion/close"
          label={t('native.n45df70d9afd5', { p0: title })}
          onPress={onRemove}
        />
      )}
    </Row>
  );
  return (
    // Other days come in as a new card; newer values of the same days just replace the old ones.
    <ChartNeuCard
      raised="raised"
      entranceKey={`${dateRange.start} ${dateRange.end}`}
      innerStyle={isLoad && styles.load}
    >
      {!isLoad && <CardHead entry={entry} periodCaption={periodCaption} actions={actions} />}
      <View style={!isLoad && styles.body}>
        <ChartName value={title}>
          {renderChartBody({
            ...body,
            headerActions: isLoad ? actions : undefined,
            onPowerProfileDurationSelect: setDuration,
          })}
        </ChartName>
      </View>
    </ChartNeuCard>
  );
}

interface CardHeadProps extends Pick<ChartInstanceCardProps, 'entry' | 'periodCaption'> {
  actions: ReactNode;
}

/** Charts whose small line would only repeat the title. */
const TITLED_ONLY = ['power_profile', 'periodic_chart', 'running_profile'];

function CardHead({ entry, periodCaption, actions }: CardHeadProps) {
  const card = useChartCardTheme();
  const { textAlign } = useAppLayout();
  const { eye, title } = resolveChartDisplay(entry);
  const unit = chartUnitName(entry);
  return (
    <Row style={styles.head}>
      <View style={styles.names}>
        {!TITLED_ONLY.includes(String(entry.chart_type)) && (
          <ChartText style={[card.eye, { textAlign }]}>{eye}</ChartText>
        )}
        <Row style={styles.titleLine}>
          <ChartText accessibilityRole="header" style={[card.title, styles.title, { textAlign }]}>
            {title}
          </ChartText>
          {unit && <ChartText style={card.period}>{unit}</ChartText>}
        </Row>
        {periodCaption && (
          <ChartText style={[card.period, { textAlign }]}>{periodCaption}</ChartText>
        )}
      </View>
      {actions}
    </Row>
  );
}

const styles = StyleSheet.create({
  load: { paddingHorizontal: 0 },
  head: { alignItems: 'flex-start', gap: 8 },
  names: { flex: 1, minWidth: 0 },
  titleLine: { flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  title: { flexShrink: 1, lineHeight: 20 },
  actions: { flexWrap: 'wrap', flexShrink: 0, gap: 6 },
  /** The chart reaches into the card's own margin. */
  body: { marginHorizontal: -8 },
});
