/*
 * Draws the laps page of the recorder as one list: the open lap is its header, the closed laps are
 * its rows. The page gets the whole recording state and is drawn again as that changes, so the
 * rows are memoised and compare just what can alter them. Figures come from the lap helpers as
 * plain values with unit codes, and are put into the user's digits and units at the last moment,
 * here in the page. The colours come from the recorder theme, which the components read for
 * themselves.
 */
import { memo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { decimals, formatTime, recorderDigits, recorderUnit } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecorderPreferences } from '../preferences/preferences';
import type { RecordingLap, RecordingSport, RecordingState } from '../types';
import { currentLap, type Figure, lapFigure } from './laps';

interface RecorderDataPageProps {
  state: RecordingState;
  sport: RecordingSport;
  preferences: RecorderPreferences;
}

/** The lap in progress, and the closed ones below it, the newest first. */
export function RecorderDataPage({ state, sport, preferences }: RecorderDataPageProps) {
  // toReversed makes a new array, so the laps in the state keep their order. Rows are keyed by the
  // lap's own index and not by their place: when lap 4 comes in on top, laps 3, 2 and 1 keep their
  // keys and needn't be mounted again. The header is there with no laps too, with the hint below
  // it.
  const theme = useRecorderTheme();
  return (
    <FlatList
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.page}
      data={state.laps.toReversed()}
      keyExtractor={({ index }) => String(index)}
      renderItem={({ item }) => <LapRow lap={item} sport={sport} preferences={preferences} />}
      ListHeaderComponent={<LapInProgress state={state} sport={sport} preferences={preferences} />}
      ListEmptyComponent={
        <DataText style={[styles.hint, { color: theme.textSubtle }]}>
          {t('recorder.pressLap')}
        </DataText>
      }
    />
  );
}

/**
 * The open lap isn't among the closed ones yet, so its number is one more than their count: after
 * 3 laps it is lap 4. The progress bar is left out when the automatic lap length is 0, which also
 * keeps AutoLap from dividing by zero. The first two figures get the large, dark tiles, so the
 * order in which currentLap returns them matters.
 */
function LapInProgress({ state, sport, preferences }: RecorderDataPageProps) {
  return (
    <View style={styles.head}>
      <Heading style={styles.title}>{t('recorder.lap', { number: state.lapCount + 1 })}</Heading>
      {state.autoLapMeters > 0 && <AutoLap state={state} preferences={preferences} />}
      <Row style={styles.tiles}>
        {currentLap(state, sport).map((figure, at) => (
          <Tile key={figure.label} figure={figure} large={at < 2} preferences={preferences} />
        ))}
      </Row>
      <Heading style={styles.subtitle}>{t('recorder.completedLaps')}</Heading>
    </View>
  );
}

/**
 * Shows how much of the automatic lap is behind the athlete. It needs a length above 0, which
 * LapInProgress has tested.
 */
function AutoLap({ state, preferences }: Omit<RecorderDataPageProps, 'sport'>) {
  const theme = useRecorderTheme();
  const { autoLapMeters, distance, lapStartDistance } = state;
  // Held between 0 and the lap length, so the bar can neither run backwards nor past its end. With
  // laps of 1000 m, a lap begun at 3000 m and 3400 m covered, this is 400 and the bar is 40% wide;
  // at 4010 m it stays at 1000 until the next lap begins.
  const covered = Math.min(autoLapMeters, Math.max(0, distance - lapStartDistance));
  // The length is kept in metres and shown in kilometres: 1000 becomes 1, and 500 becomes 0.5.
  const length = recorderDigits(autoLapMeters / 1000, preferences.numberLanguage);
  const unit = recorderUnit('km', preferences.unitLanguage);
  return (
    <View style={styles.autoLap}>
      <DataText style={[styles.small, { color: theme.textSubtle }]}>
        {[t('recorder.autoLap'), `${length} ${unit}`].join(' · ')}
      </DataText>
      <View
        accessibilityRole="progressbar"
        accessibilityLabel={t('recorder.autoLap')}
        aria-valuemin={0}
        aria-valuemax={autoLapMeters}
        aria-valuenow={Math.round(covered)}
        style={[styles.track, { backgroundColor: theme.surfaceSunken }]}
      >
        <View
          style={[
            styles.covered,
            { width: `${(covered / autoLapMeters) * 100}%`, backgroundColor: theme.accent },
          ]}
        />
      </View>
    </View>
  );
}

interface TileProps {
  figure: Figure;
  large: boolean;
  preferences: RecorderPreferences;
}

function Tile({ figure: { label, value, unit }, large, preferences }: TileProps) {
  const theme = useRecorderTheme();
  // Label and unit share the muted colour, which has to suit the tile's own background: large
  // tiles stand on the instrument colour, the others on a raised surface. A figure without a unit
  // still gets a blank in that line, so the tiles stay equally high.
  const quiet = { color: large ? theme.instrumentMuted : theme.textSubtle };
  return (
    <View
      style={[styles.tile, { backgroundColor: large ? theme.instrument : theme.surfaceRaised }]}
    >
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[styles.label, quiet]}>
        {label}
      </DataText>
      <DataText
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.value, { color: large ? theme.instrumentText : theme.text }]}
      >
        {recorderDigits(value, preferences.numberLanguage)}
      </DataText>
      <DataText style={[styles.unit, quiet]}>
        {unit ? recorderUnit(unit, preferences.unitLanguage) : ' '}
      </DataText>
    </View>
  );
}

interface LapRowProps {
  lap: RecordingLap;
  sport: RecordingSport;
  preferences: RecorderPreferences;
}

/** A closed lap stays as it is, while the page is drawn anew every second. */
const isSameRow = (before: LapRowProps, now: LapRowProps): boolean =>
  before.lap.index === now.lap.index &&
  before.lap.endT === now.lap.endT &&
  before.sport === now.sport &&
  before.preferences === now.preferences;

/**
 * With isSameRow a row is skipped while its index, end, sport and preferences are unchanged.
 * Preferences are compared by identity, so a change must come as a new object to be seen. Anything
 * else of the lap that is to be shown here and can change later has to be added to that
 * comparison, or the row will go on showing the old value.
 */
const LapRow = memo(function LapRow({ lap, sport, preferences }: LapRowProps) {
  const theme = useRecorderTheme();
  const { numberLanguage, unitLanguage } = preferences;
  const figure = lapFigure(lap, sport);
  // The trim takes away the blank that is left over when there is no unit text.
  const measure = (value: string, unit = '') =>
    `${recorderDigits(value, numberLanguage)} ${recorderUnit(unit, unitLanguage)}`.trim();
  // The second line is left out altogether when it is empty, as in the first column, which has
  // just the lap number.
  const column = (main: string, below = '') => (
    <View style={styles.column}>
      <DataText numberOfLines={1} adjustsFontSizeToFit style={[styles.main, { color: theme.text }]}>
        {main}
      </DataText>
      {below !== '' && (
        <DataText numberOfLines={1} style={[styles.small, { color: theme.textSubtle }]}>
          {below}
        </DataText>
      )}
    </View>
  );
  // Three columns: the number, the time with what closed the lap, and the distance with the main
  // figure of the sport. A summary of 5230 m is passed on as 5.23 km. A lap without a summary
  // hands its empty value to decimals, so nothing is divided.
  return (
    <Row style={[styles.lap, { borderTopColor: theme.hairline }]}>
      {column(t('recorder.lap', { number: recorderDigits(lap.index, numberLanguage) }))}
      {column(
        recorderDigits(formatTime(lap.endT - lap.startT), numberLanguage),
        t(lap.trigger === 'auto' ? 'recorder.automatic' : 'recorder.manual'),
      )}
      {column(
        measure(decimals(lap.summary && lap.summary.distance / 1000, 2), 'km'),
        measure(figure.value, figure.unit),
      )}
    </Row>
  );
}, isSameRow);

/**
 * The track cuts off what overflows, so the coloured part keeps within its rounded ends. Tiles
 * start from 48% of the width and grow, which puts two in a row and lets an odd last one fill its
 * own.
 */
const styles = StyleSheet.create({
  page: { paddingHorizontal: 8, paddingBottom: 16 },
  head: { gap: 8, paddingTop: 8 },
  title: { fontSize: 18, lineHeight: 27 },
  subtitle: { marginTop: 6, fontSize: 14, lineHeight: 22 },
  autoLap: { gap: 5 },
  track: { height: 5, borderRadius: 3, overflow: 'hidden' },
  covered: { height: 5, borderRadius: 3 },
  tiles: { flexWrap: 'wrap', gap: 6 },
  tile: {
    flexGrow: 1,
    flexBasis: '48%',
    alignItems: 'center',
    paddingVertical: 8,
    paddingHorizontal: 8,
    borderRadius: 16,
  },
  label: { fontSize: 11, lineHeight: 17, textAlign: 'center' },
  value: {
    alignSelf: 'stretch',
    fontFamily: xeltoFonts.numberBold,
    fontSize: 32,
    lineHeight: 44,
    textAlign: 'center',
  },
  unit: { fontSize: 10, lineHeight: 15, textAlign: 'center' },
  hint: { paddingVertical: 12, fontSize: 13, lineHeight: 21, textAlign: 'center' },
  lap: { gap: 8, paddingVertical: 9, borderTopWidth: 1 },
  column: { flex: 1, minWidth: 0 },
  main: { fontFamily: xeltoFonts.bold, fontSize: 15, lineHeight: 23 },
  small: { fontSize: 12, lineHeight: 18 },
});
