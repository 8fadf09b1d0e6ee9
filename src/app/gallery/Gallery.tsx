/*
 * Frames all the galleries: a row of choices on top, and below it the one gallery that is chosen.
 * Part, theme and locale start from the address where there is one and are then held in state. A
 * theme applies at once through the provider, but a locale has to load its texts before it becomes
 * the current one. Until the first load is over no gallery is rendered, since its texts would be
 * missing.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { type ThemeName, xeltoThemes } from '#/design/theme/tokens';
import { LOCALES, loadTexts } from '#/locale/texts';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { BarsGallery } from './BarsGallery';
import { BuilderGallery } from './BuilderGallery';
import { ButtonsGallery } from './ButtonsGallery';
import { CalendarGallery } from './CalendarGallery';
import { ChartPartsGallery } from './ChartPartsGallery';
import { ChartsGallery } from './ChartsGallery';
import { CheckinGallery } from './CheckinGallery';
import { ConnectionsGallery } from './ConnectionsGallery';
import { ControlsGallery } from './ControlsGallery';
import { CurvesGallery } from './CurvesGallery';
import { DevicesGallery } from './DevicesGallery';
import { EntryGallery } from './EntryGallery';
import { FeatureGallery } from './FeatureGallery';
import { FieldsGallery } from './FieldsGallery';
import { FilesGallery } from './FilesGallery';
import { KitGallery } from './KitGallery';
import { LinesGallery } from './LinesGallery';
import { LoadGallery } from './LoadGallery';
import { MapGallery } from './MapGallery';
import { MotionGallery } from './MotionGallery';
import { NearbyGallery } from './NearbyGallery';
import { PagesGallery } from './PagesGallery';
import { PeriodChartsGallery } from './PeriodChartsGallery';
import { PlanGallery } from './PlanGallery';
import { RingGallery } from './RingGallery';
import { SheetsGallery } from './SheetsGallery';
import { SpansGallery } from './SpansGallery';
import { StreamGallery } from './StreamGallery';
import { SummaryGallery } from './SummaryGallery';
import { SurfacesGallery } from './SurfacesGallery';
import { TextGallery } from './TextGallery';
import { ThemeGallery } from './ThemeGallery';
import { TrainingCalendarGallery } from './TrainingCalendarGallery';
import { TrendsGallery } from './TrendsGallery';
import { WorkoutGallery } from './WorkoutGallery';

/** One for each folder of the design system, then what else every screen uses, and features. */
const parts = {
  theme: ThemeGallery,
  motion: MotionGallery,
  text: TextGallery,
  surfaces: SurfacesGallery,
  sheets: SheetsGallery,
  buttons: ButtonsGallery,
  fields: FieldsGallery,
  controls: ControlsGallery,
  feature: FeatureGallery,
  calendar: CalendarGallery,
  charts: ChartsGallery,
  load: LoadGallery,
  lines: LinesGallery,
  curves: CurvesGallery,
  kit: KitGallery,
  pages: PagesGallery,
  files: FilesGallery,
  training: TrainingCalendarGallery,
  summary: SummaryGallery,
  workout: WorkoutGallery,
  entry: EntryGallery,
  builder: BuilderGallery,
  plan: PlanGallery,
  chartParts: ChartPartsGallery,
  bars: BarsGallery,
  periodCharts: PeriodChartsGallery,
  spans: SpansGallery,
  trends: TrendsGallery,
  map: MapGallery,
  stream: StreamGallery,
  devices: DevicesGallery,
  nearby: NearbyGallery,
  connections: ConnectionsGallery,
  checkin: CheckinGallery,
  ring: RingGallery,
};
/**
 * Follows from the table, so a gallery added there becomes a valid part and gets its tab without
 * further changes.
 */
type Part = keyof typeof parts;

/**
 * Both groups of texts must have arrived before the locale is switched, or the screen would be
 * drawn in a language whose texts are not there yet. They load side by side, and if either fails
 * the switch does not happen.
 */
async function showLocale(locale: LocaleCode): Promise<void> {
  await Promise.all([loadTexts(locale, 'start'), loadTexts(locale, 'app')]);
  setRuntimeLocale(locale);
}

/** In browsers the address chooses what is shown: ?part=text&theme=light&locale=en */
function fromAddress<Value extends string>(name: string, fallback: Value): Value {
  // On a device there may be no location at all; the empty search then yields no parameters and
  // every fallback applies.
  const address = new URLSearchParams(globalThis.location?.search ?? '');
  // get returns null for a parameter that is absent, and that is when the fallback is taken.
  return (address.get(name) as Value | null) ?? fallback;
}

/** The components in their states, for developers. */
export function Gallery() {
  // The address is read once, when the gallery mounts. Later choices change the state and are not
  // written back to the address.
  const [part, setPart] = useState<Part>(() => fromAddress('part', 'text'));
  const [theme, setTheme] = useState<ThemeName>(() => fromAddress('theme', 'dark'));
  // The locale asked for, which runs ahead of the one in use: after a tap on 'en' this is 'en' at
  // once, while useLocale follows when the texts have loaded.
  const [wanted, setWanted] = useState<LocaleCode>(() => fromAddress('locale', 'fa'));
  // Set after the first load and never reset, so during a later change of locale the current
  // gallery stays visible instead of blinking away.
  const [ready, setReady] = useState(false);
  const { locale } = useLocale();
  // The capital letter matters: JSX takes a lowercase tag for a built-in element, not for a
  // variable.
  const Shown = parts[part];

  useEffect(() => {
    void showLocale(wanted).then(() => setReady(true));
  }, [wanted]);

  // Each choice is a name, whether it is selected, and what a tap does. The three groups end up in
  // one row with the name as React key, so names must differ across all of them: a part called
  // 'dark' would clash with the theme.
  const choices = [
    ...Object.keys(parts).map(
      (name) => [name, name === part, () => setPart(name as Part)] as const,
    ),
    ...(['light', 'dark'] as const).map(
      (name) => [name, name === theme, () => setTheme(name)] as const,
    ),
    ...LOCALES.map((name) => [name, name === wanted, () => setWanted(name)] as const),
  ];
  // Read from the table and not from the theme hook, because the provider is rendered by this very
  // component and so lies below it.
  const { text, accentText } = xeltoThemes[theme];
  // The locale is the key of SafeArea, so switching it mounts everything inside anew. Texts that a
  // gallery took once and stored are thereby read again, at the price of whatever state it held.
  return (
    <XeltoThemeProvider theme={theme}>
      <SafeArea key={locale}>
        <FormScrollView testID="gallery" contentContainerStyle={styles.page}>
          <View style={styles.choices}>
            {choices.map(([name, selected, choose]) => (
              <PressTarget
                key={name}
                selected={selected}
                accessibilityRole="tab"
                onPress={choose}
                style={styles.choice}
              >
                <DataText
                  style={[{ color: text }, selected && [styles.chosen, { color: accentText }]]}
                >
                  {name}
                </DataText>
              </PressTarget>
            ))}
          </View>
          {ready && <Shown />}
        </FormScrollView>
      </SafeArea>
    </XeltoThemeProvider>
  );
}

/**
 * The chosen tab is underlined as well as coloured, so that it can be told apart without relying
 * on colour.
 */
const styles = StyleSheet.create({
  page: { padding: 16, gap: 28 },
  choices: { flexDirection: 'row', flexWrap: 'wrap' },
  choice: { paddingHorizontal: 8 },
  chosen: { textDecorationLine: 'underline' },
});
