import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useCardChoice } from '../card/cardChoices';
import type { PowerProfileGroup } from '../data/powerProfile';
import type { PowerInterval } from '../data/powerProfileRanges';
import { bestBar } from './barPlaces';
import { ClassAxis } from './ClassAxis';
import { intervalLabel, orderedGroups } from './classes';
import { PowerBars } from './PowerBars';
import { PowerEffortSheet } from './PowerEffortSheet';
import { PowerReading } from './PowerReading';

/** The effort whose workout is asked for. */
export interface PowerProfileBarPress {
  title: PowerInterval;
  show: true;
  workout_id?: number;
  power?: number;
  weight?: number;
  watts_per_kg: number;
  start_date?: string;
  end_date?: string;
}

interface ChartPowerProfileBarsProps {
  data: readonly PowerProfileGroup[];
  /** Stands in a card already. */
  embedded?: boolean;
  height?: number;
  onBarPress?: (effort: PowerProfileBarPress) => void;
  onSettingsPress?: () => void;
  onDurationSelect?: (interval: string) => void;
}

/** The best efforts of four lengths, rated against the classes of riders. */
export function ChartPowerProfileBars({ embedded = true, ...props }: ChartPowerProfileBarsProps) {
  const { surface } = useXeltoTheme();
  const { locale } = useLocale();
  const groups = orderedGroups(props.data);
  return (
    // Its texts are in the language.
    <View key={locale} style={!embedded && [styles.card, { backgroundColor: surface }]}>
      {groups.length > 0 ? (
        <PowerProfile {...props} groups={groups} />
      ) : (
        <NoEfforts onSettingsPress={props.onSettingsPress} />
      )}
    </View>
  );
}

const LOWEST = 180;

interface TappedBar {
  interval: string;
  index: number;
  startDate?: string;
}

type PowerProfileProps = Omit<ChartPowerProfileBarsProps, 'data' | 'embedded'> & {
  groups: readonly PowerProfileGroup[];
};

function PowerProfile({ groups, height = 280, onBarPress, onDurationSelect }: PowerProfileProps) {
  const [interval, setInterval] = useCardChoice('interval', 'power5sec');
  const [tapped, setTapped] = useCardChoice<TappedBar | undefined>('tapped', undefined);
  const [showsRanges, setShowsRanges] = useCardChoice('ranges', false);
  const [opened, setOpened] = useState(false);

  const group = groups.find(({ intervalKey }) => intervalKey === interval) ?? groups[0];
  if (!group) return null;
  const barAt = (key: string, index: number) =>
    groups.find(({ intervalKey }) => intervalKey === key)?.bars[index];
  const inPlace = tapped && barAt(tapped.interval, tapped.index);
  // In another range that is the place of other days.
  const tappedBar = inPlace?.startDate === tapped?.startDate ? inPlace : undefined;
  const drawingHeight = Math.max(LOWEST, height);
  const sex = group.referenceSex;

  const choose = (next: string, index?: number, dragged = false) => {
    setInterval(next);
    setTapped(
      index === undefined
        ? undefined
        : { interval: next, index, startDate: barAt(next, index)?.startDate },
    );
    // Details would come up under the finger.
    if (dragged) setOpened(false);
    onDurationSelect?.(next);
  };
  return (
    <View style={styles.profile}>
      <PowerReading
        group={group}
        bar={tappedBar ?? bestBar(group.bars)}
        onPress={tappedBar && (() => setOpened(true))}
      />
      {sex && (
        <XeltoSwitch
          label={t('charts.powerProfile.reference.title')}
          hint={t('charts.powerProfile.reference.note')}
          value={showsRanges}
          onValueChange={setShowsRanges}
        />
      )}
      <View style={styles.plot}>
        <ClassAxis
          height={drawingHeight}
          sex={sex}
          showsRanges={showsRanges}
          interval={group.intervalKey}
        />
        <View style={styles.bars}>
          <PowerBars
            groups={groups}
            group={group}
            height={drawingHeight}
            selected={tappedBar}
            onSelect={choose}
          />
          {/* Each below its own bars. */}
          <DSSegmented
            size="sm"
            direction="ltr"
            accessibilityLabel={t('charts.powerProfile.referenceInterval')}
            options={groups.map(({ intervalKey }) => ({
              value: intervalKey as string,
              // In a quarter of the width a number and its unit don't fit side by side.
              label: intervalLabel(intervalKey).replace(' ', '\n'),
              accessibilityLabel: intervalLabel(intervalKey),
            }))}
            value={group.intervalKey}
            onChange={(next) => choose(next)}
            style={styles.intervals}
          />
        </View>
      </View>
      <PowerEffortSheet
        visible={opened && tappedBar !== undefined}
        interval={group.intervalKey}
        bar={tappedBar}
        onClose={() => setOpened(false)}
        onViewWorkout={
          onBarPress &&
          ((bar) => {
            // The next bar that is tapped shows its details at once.
            setTapped(undefined);
            onBarPress({
              title: group.intervalKey,
              show: true,
              workout_id: bar.workoutId,
              power: bar.power,
              weight: bar.weight,
              watts_per_kg: bar.wkg,
              start_date: bar.startDate,
              end_date: bar.endDate,
            });
          })
        }
      />
    </View>
  );
}

function NoEfforts({ onSettingsPress }: Pick<ChartPowerProfileBarsProps, 'onSettingsPress'>) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.empty}>
      <ChartText style={[styles.emptyText, { color: theme.textMuted }]}>
        {t('charts.powerProfile.empty')}
      </ChartText>
      {onSettingsPress && (
        <DSButton
          variant="neutral"
          size="sm"
          icon={<Icon name="ion/settings-outline" size={16} color={theme.text} />}
          label={t('charts.powerProfile.openSettings')}
          onPress={onSettingsPress}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { margin: 16, padding: 16, borderRadius: 20 },
  profile: { gap: 10 },
  plot: { flexDirection: 'row', gap: 6 },
  bars: { flex: 1, minWidth: 0, gap: 10 },
  intervals: { paddingHorizontal: 0 },
  empty: { minHeight: 240, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 16 },
  emptyText: { fontSize: 13, lineHeight: 24, textAlign: 'center' },
});
