/*
 * Shows the record chart as an html page inside a web view element. It waits for the fonts, builds
 * the page from the chart's props, and turns the page's click messages back into calls of
 * `onPointPress`.
 */
import { type ComponentProps, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { webViewFontCss } from '#/platform/fonts';
import { parseJson } from '#/platform/parseJson';
import { WebPage } from '#/platform/webPage';
import { buildRecordChartPage } from './buildRecordChartPage';
import type { RecordHistoryChart } from './RecordHistoryChart';

/**
 * The selection is left out, so it is no part of the html.
 */
type RecordChartPageProps = Omit<ComponentProps<typeof RecordHistoryChart>, 'selectedRecordId'>;

/** The record that a message of the page is about; nothing for any other message. */
function clickedRecord(message: string): number | undefined {
  // The empty object stands in where parsing gives null, which can't be destructured.
  const { type, recordId } = (parseJson(message) ?? {}) as { type?: unknown; recordId?: unknown };
  return type === 'record-click' ? Number(recordId) : undefined;
}

/** The chart for browsers, where a mouse shows the figures of each effort. */
export function RecordChartPage({ onPointPress, ...chart }: RecordChartPageProps) {
  const theme = useXeltoTheme();
  const [fonts, setFonts] = useState<string>();
  useEffect(() => {
    // The fonts may arrive after the component has gone, and the flag then keeps them from setting
    // state.
    let left = false;
    const show = (css: string) => !left && setFonts(css);
    webViewFontCss().then(show, () => show(''));
    return () => {
      left = true;
    };
  }, []);
  // Undefined means that the fonts are still on their way. A failed load gives an empty string
  // instead, so the chart appears without them.
  if (fonts === undefined) return null;
  const html = buildRecordChartPage({ ...chart, theme, fonts, origin: globalThis.location.origin });
  return (
    <View style={styles.page}>
      <WebPage
        html={html}
        label={t('records.chart')}
        onMessage={(message) => {
          const id = clickedRecord(message);
          if (id !== undefined) onPointPress(id);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
