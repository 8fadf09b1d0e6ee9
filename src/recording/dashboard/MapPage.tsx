import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { type DisplayLanguage, decimals, formatTime, recorderDigits } from '../display/format';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecordingState } from '../types';

interface MapPageProps {
  state: RecordingState;
  numberLanguage: DisplayLanguage;
  /** The map, as long as it is seen. */
  children: ReactNode;
}

export function MapPage({ state, numberLanguage, children }: MapPageProps) {
  const theme = useRecorderTheme();
  const figures = [
    formatTime(state.elapsedTime),
    `${decimals(state.distance / 1000, 2)} km`,
    `${decimals(state.lastSample.hr)} bpm`,
  ];
  return (
    <View style={styles.page}>
      <Row style={[styles.strip, { backgroundColor: theme.instrument }]}>
        {figures.map((figure, at) => (
          <DataText
            // biome-ignore lint/suspicious/noArrayIndexKey: three figures in their places
            key={at}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.figure, { color: theme.instrumentText }]}
          >
            {recorderDigits(figure, numberLanguage)}
          </DataText>
        ))}
      </Row>
      <View style={styles.map}>{children}</View>
      <DataText style={[styles.fix, { color: theme.textSubtle }]}>
        {t(state.gpsHasFix ? 'recorder.gpsConnected' : 'recorder.gpsWaiting')}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 6, padding: 8 },
  strip: { gap: 8, paddingVertical: 8, paddingHorizontal: 10, borderRadius: 16 },
  figure: {
    flex: 1,
    minWidth: 0,
    fontFamily: xeltoFonts.numberBold,
    fontSize: 20,
    lineHeight: 30,
    textAlign: 'center',
  },
  map: { flex: 1 },
  fix: { fontSize: 12, lineHeight: 18, textAlign: 'center' },
});
