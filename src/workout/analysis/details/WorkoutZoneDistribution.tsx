/*
 * Draws a card with the total time in its head and one bar for each zone below it. The reckoning
 * is left to workoutZoneDistribution, which hands back the total and the rows already sorted, with
 * shares kept within 0 and 100. Here they are rounded and worded, both for the eye and for the
 * text given to SpokenRow.
 */
import { StyleSheet, View } from 'react-native';
import { zoneDuration } from '#/design/kit/zones';
import { Row } from '#/design/Row';
import { rowText, SpokenRow } from '#/design/SpokenRow';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { cardStyle } from '../cardStyle';
import { type WorkoutZoneTime, workoutZoneDistribution } from './zoneDistribution';

interface WorkoutZoneDistributionProps {
  title: string;
  zones: readonly WorkoutZoneTime[];
  /**
   * Picks the colour of the bars and nothing else; times and shares are reckoned alike for both.
   */
  kind: 'heart' | 'power';
}

const COLORS = { heart: '#EA4782', power: '#D9A63B' };

/** How long a workout stayed in each training zone. */
export function WorkoutZoneDistribution({ title, zones, kind }: WorkoutZoneDistributionProps) {
  // Stands before the early return, since a hook must run on each render, also when the list turns
  // from empty to filled.
  const theme = useXeltoTheme();
  if (zones.length === 0) return null;
  // Shares may be the server's own, and they are rounded one by one, so the column needn't add up
  // to 100: three equal zones read 33%, 33% and 33%.
  const { total, rows } = workoutZoneDistribution(zones);
  const text = [styles.text, { color: theme.text, fontFamily: theme.fontBold }];
  // The zone's number is the key of its row, so it must occur once in the list. Bars grow denser
  // with the number: zone 1 has an opacity of 0.525, zone 7 has 0.975, and higher zones stay
  // there.
  return (
    <DSGlassSurface entrance accessibilityLabel={title} style={cardStyle(theme)}>
      <Row style={styles.head}>
        <Heading style={styles.title}>{title}</Heading>
        <DataText style={text}>{workoutDigits(zoneDuration(total))}</DataText>
      </Row>
      {rows.map(({ number, seconds, percent }) => (
        <SpokenRow
          key={number}
          says={rowText(t('athleteSettings.powerEditor.zone', { number }), [
            ['', `${Math.round(percent)}%`],
            ['', zoneDuration(seconds)],
          ])}
          style={styles.zone}
        >
          <DataText style={[text, styles.name]}>{workoutDigits(`Z${number}`)}</DataText>
          <View style={[styles.track, { backgroundColor: theme.surfaceSunken }]}>
            <View
              style={{
                width: `${percent}%`,
                height: '100%',
                backgroundColor: COLORS[kind],
                opacity: 0.45 + Math.min(number, 7) * 0.075,
              }}
            />
          </View>
          <DataText style={[text, styles.percent]}>
            {workoutDigits(`${Math.round(percent)}%`)}
          </DataText>
          <DataText style={[text, styles.time]}>{workoutDigits(zoneDuration(seconds))}</DataText>
        </SpokenRow>
      ))}
    </DSGlassSurface>
  );
}

/**
 * The name, percent and time have fixed widths and the track takes the rest, so the bars of all
 * rows begin and end at the same place.
 */
const styles = StyleSheet.create({
  head: { justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, fontSize: 14, lineHeight: 22 },
  zone: { gap: 6 },
  text: { fontSize: 11, lineHeight: 18 },
  name: { width: 25 },
  track: { flex: 1, height: 10, borderRadius: 5, overflow: 'hidden' },
  percent: { width: 38, textAlign: 'center' },
  time: { width: 55, textAlign: 'center' },
});
