import { StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { useWhoseName } from '#/shell/chrome/WhoseName';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { IconComp } from '#/workout-model/sports/IconComp';
import { WorkoutChromeHeader } from '../../detail/header/WorkoutChromeHeader';
import { useStudioColors } from '../builder/useStudioColors';
import { workoutEditorTheme } from '../editorTheme';
import { BuilderTab } from './BuilderTab';
import { knownSport } from './formState';
import type { FormViewProps } from './QuickEntryPage';
import { isExercise, opensRecord } from './readRecord';
import { SummaryTab } from './SummaryTab';

export interface FormPageProps extends FormViewProps {
  /** Opens the sheet that builds a workout from words. */
  ask: () => void;
}

/** The form in full: the summary and the builder. */
export function FormPage(view: FormPageProps) {
  const theme = useXeltoTheme();
  const { back } = useScreen();
  const { opening, form, save } = view;
  const { state, change, loading, error } = form;
  const { inlineEditing, tab } = state;
  const { canvas } = useStudioColors();
  const exists = opensRecord(opening);
  const whose = useWhoseName(isExercise(opening) ? undefined : form.athleteId);
  // What was begun in the quick entry returns there.
  const close = inlineEditing && opening.tab !== 2 ? () => change({ tab: 1 }) : back;
  const bar = (
    <WorkoutChromeHeader
      mode="form"
      overArtwork
      title={t(exists ? 'native.nbba3f70b5470' : 'native.nf01eaa6a6db6')}
      onClose={close}
      saveLabel={t(exists ? 'native.n272639c6e9e6' : 'native.nc8e3687ad476')}
      onSave={save.save}
      saveLoading={save.saving}
      saveDisabled={loading || Boolean(error)}
    />
  );
  return (
    <Page
      header={false}
      background={inlineEditing ? canvas : undefined}
      top={
        <>
          {inlineEditing ? (
            bar
          ) : (
            <SectionHero section="workout-builder" backgroundColor={theme.surface}>
              {bar}
            </SectionHero>
          )}
          {!inlineEditing && !error && (
            <View style={styles.tabs}>
              <DSSegmented
                size="sm"
                options={[
                  { value: 1, label: t('native.ncebbc87403bf') },
                  { value: 2, label: t('native.n9ff07a9234b7') },
                ]}
                value={tab}
                onChange={(chosen) => change({ tab: chosen === 2 ? 2 : 1 })}
              />
            </View>
          )}
        </>
      }
      loading={loading || save.saving}
      error={error}
      tryAgain={form.load}
    >
      <View style={styles.column}>
        {whose !== undefined && <AthleteRow name={whose} />}
        <SportAndDay {...view} />
        {tab === 1 ? <SummaryTab form={form} /> : <BuilderTab {...view} />}
      </View>
    </Page>
  );
}

function AthleteRow({ name }: { name: string }) {
  const theme = workoutEditorTheme(useXeltoTheme());
  return (
    <Row style={styles.athlete}>
      <Icon name="ion/person-outline" size={18} color={theme.textMuted} />
      <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>{name}</DataText>
    </Row>
  );
}

function SportAndDay({ opening, form, onSportPress, onDatePress }: FormPageProps) {
  const theme = workoutEditorTheme(useXeltoTheme());
  const { row } = useAppLayout();
  const { workoutType, date } = form.state;
  const sport = knownSport(workoutType);
  const chip = [
    styles.chip,
    row,
    { backgroundColor: theme.surfaceRaised, borderColor: theme.hairline },
  ];
  const words = [styles.words, { color: theme.text, fontFamily: theme.fontBold }];
  return (
    <Row style={styles.chips}>
      <PressTarget onPress={onSportPress} style={chip}>
        <IconComp name={sport?.english_name ?? 'Bike'} color={theme.accentText} size={20} />
        <DataText numberOfLines={1} adjustsFontSizeToFit style={words}>
          {sport?.name ?? t('workoutFormUi.pickSport')}
        </DataText>
        <Icon name="ion/chevron-down" size={14} color={theme.textMuted} />
      </PressTarget>
      {!isExercise(opening) && (
        <PressTarget onPress={onDatePress} style={chip}>
          <Icon name="ion/calendar-outline" size={18} color={theme.textMuted} />
          <DataText calendar style={words}>
            {formatJalaliDateKeyDisplay(date)}
          </DataText>
        </PressTarget>
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  athlete: { gap: 8 },
  tabs: { width: '100%', maxWidth: 480 + 2 * 16, alignSelf: 'center', paddingHorizontal: 16 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: 16 },
  chips: { alignItems: 'stretch', gap: 10 },
  // The day takes the more room; a short name of a sport still stays whole beside it.
  chip: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: '35%',
    gap: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 16,
  },
  words: { flexShrink: 1, fontSize: 13, lineHeight: 20 },
});
