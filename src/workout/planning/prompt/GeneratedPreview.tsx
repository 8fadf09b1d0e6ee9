import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { sameId } from '#/backend/store/ids';
import type { SuggestedWorkoutType } from '#/backend/types';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { getLocale, t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import type { GeneratedWorkoutPreview } from '../formPieces';

/** The server names sports in Persian and in English only. */
function sportName({ id, title, persian_title }: SuggestedWorkoutType): string {
  const own = getLocalWorkoutTypes().find((type) => sameId(type.id, id));
  return (getLocale() === 'fa' ? persian_title : own?.name) || title || persian_title || '';
}

/** Lines break between the figures, not within them. */
const unbroken = (text: string): string => text.replaceAll(' ', '\u00A0');

/** How many blocks there are, and what the workout will ask for, as far as that is known. */
function figuresOf({ structure, planned_metrics }: GeneratedWorkoutPreview): string {
  const { total_time_planned, tss_planned, if_planned } = planned_metrics;
  const time = positiveNumber(total_time_planned);
  const load = serverNumber(tss_planned);
  const figures = [
    ['estimatedDuration', time === null ? undefined : SecToHMS(time)],
    ['estimatedTss', load === null ? undefined : Math.round(load)],
    ['estimatedIf', serverNumber(if_planned)?.toFixed(2)],
  ] as const;
  const known = figures.filter(([, figure]) => figure !== undefined);
  return [
    t('native.na5c011068c9d', { count: structure.structure.length }),
    ...known.map(([name, figure]) => `${t(`workoutBuilder.ai.${name}`)}: ${figure}`),
  ]
    .map(unbroken)
    .join(' · ');
}

export function GeneratedPreview({ preview }: { preview: GeneratedWorkoutPreview }) {
  const theme = useXeltoTheme();
  const { suggested_title, suggested_workout_type, warnings } = preview;
  const muted = [styles.text, { color: theme.textMuted }];
  const sport =
    suggested_workout_type && `${t('native.ndbf9d59d4187')} ${sportName(suggested_workout_type)}`;
  return (
    <View
      style={[
        styles.panel,
        { backgroundColor: theme.surfaceSunken, borderColor: theme.accentBorder },
      ]}
    >
      <DataText kind="smallTight" tone="accent" bold>
        {t('workoutBuilder.ai.previewReady')}
      </DataText>
      {suggested_title !== '' && (
        <DataText style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}>
          {suggested_title}
        </DataText>
      )}
      {sport && (
        <Row>
          <Row style={[styles.pill, { backgroundColor: theme.surfaceRaised }]}>
            <Icon name="ion/swap-horizontal" size={16} color={theme.accentText} />
            <DataText style={[styles.text, { color: theme.accentText }]}>{sport}</DataText>
          </Row>
        </Row>
      )}
      <DataText style={muted}>{figuresOf(preview)}</DataText>
      {warnings.length > 0 && (
        <View>
          <DataText style={[styles.text, { color: theme.text, fontFamily: theme.fontBold }]}>
            {t('workoutBuilder.ai.warnings')}
          </DataText>
          <DataText style={muted}>{warnings.map((text) => `• ${text}`).join('\n')}</DataText>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 10, padding: 14, borderWidth: 1, borderRadius: 16 },
  title: { fontSize: 17, lineHeight: 26 },
  pill: { gap: 6, paddingHorizontal: 12, paddingVertical: 5, borderRadius: 999 },
  text: { fontSize: 13, lineHeight: 22 },
});
