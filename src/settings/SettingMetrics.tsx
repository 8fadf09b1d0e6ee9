/*
 * Lets the user tick which metrics are followed for one athlete, and saves that choice. A load
 * fills two copies of it: the one being ticked and the one last known from the server; the
 * difference between them is what counts as an unsaved change. A save reads the server's choice
 * once more, joins the local ticks to it, sends the result and then writes it into both copies, so
 * the page counts as unchanged again. The join object serves from one finished load or save to the
 * next and is then replaced.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { readAthleteDetails } from '#/backend/api/athleteDetails';
import { answerList } from '#/backend/api/readers';
import { PROFILE_SAVED } from '#/backend/store/actions';
import { toggleId } from '#/backend/store/ids';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { Id, MetricOption } from '#/backend/types';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { Page } from '#/shell/page/Page';
import { createJoin } from '#/shell/requests/joinChanges';
import { showFailure } from '#/shell/requests/reportFailure';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useProfileId } from './account/useProfileForm';
import { MenuCard } from './MenuCard';
import { chosenMetrics, joinChoice, metricLabel } from './metricChoice';

/** Which body metrics are followed for the athlete in view. */
export function SettingMetrics() {
  const id = useProfileId(false);
  // Another athlete's choice begins empty: it must never be saved for this one.
  return <Metrics key={id} id={id} />;
}

interface Found {
  options: MetricOption[];
  chosen: number[];
}

/**
 * Sorts a copy, so the state array stays as it is and the order of ticking does not matter: [3, 1]
 * and [1, 3] both give "1,3". The default sort compares as text and puts 10 before 2, which is
 * harmless here because both sides are sorted the same way.
 */
const asSet = (metrics: readonly number[]): string => [...metrics].sort().join();

function Metrics({ id }: { id: Id | undefined }) {
  const theme = useXeltoTheme();
  useLocale();
  const { navigation } = useScreen<'SettingMetrics'>();
  const [found, setFound] = useState<Found>();
  /** As the server has it. */
  const [stored, setStored] = useState<readonly number[]>([]);
  // React calls a function given as state, so createJoin itself is passed, not its result. Each
  // later beginJoin(createJoin) calls it again and puts a fresh join in place of the used one.
  const [join, beginJoin] = useState(createJoin);
  const [outcome, setOutcome] = useState<'updated' | 'saveFailed'>();
  const { busy, write, startRead } = useRequestGuard(id);
  const { loading, error, load } = useLoad({
    startRead,
    wanted: id !== undefined,
    read: async () => {
      // The two reads run side by side, and a failure of either fails the load, so options do not
      // appear without knowing which of them are ticked.
      const [details, options] = await Promise.all([
        readAthleteDetails(id ?? ''),
        ApiService.getMetricOptions(),
      ]);
      return { chosen: chosenMetrics(details), options: answerList(options, 'metrics') };
    },
    // The ticks and the copy they are compared with must come from the same answer, or the page
    // would look changed right after loading.
    show: (answer) => {
      setFound(answer);
      setStored(answer.chosen);
      beginJoin(createJoin);
    },
  });
  // Compared by content, so ticking a metric and unticking it again leaves nothing unsaved. Before
  // the first answer there is nothing to lose either.
  const dirty = found !== undefined && asSet(found.chosen) !== asSet(stored);
  useUnsavedChanges(navigation, dirty, { ofAthlete: true });

  const save = () =>
    write(async (answer) => {
      if (id === undefined || !found) return;
      setOutcome(undefined);
      let metrics: number[];
      try {
        // The ticks may rest on an old answer, so the choice is read again right before sending.
        // joinChoice gets the ticks, the copy they started from and the newest choice, which
        // together show what was changed here and what elsewhere. If this read fails, nothing is
        // sent.
        const newest = chosenMetrics(await readAthleteDetails(id));
        metrics = joinChoice(found.chosen, stored, newest, join);
        await join.send(() => ApiService.updateSettingMetrics({ data: metrics }, id));
      } catch (failure) {
        const title = 'athleteSettings.metrics.saveFailed';
        // Ends the save before either copy is touched, so the ticks stay and still count as
        // unsaved for the next attempt.
        return showFailure(failure, answer, () => setOutcome('saveFailed'), { title });
      }
      // There are two gates. The store may take the result as long as the session is the same,
      // even if this page has moved on; the page's own state below also needs the answer to be
      // current.
      if (!answer.isSameSession()) return;
      dispatch({ type: PROFILE_SAVED, payload: { id, metrics } });
      // The form of the metrics may lie below.
      noteSaved(id);
      if (!answer.isCurrent()) return;
      // The joined choice can differ from what was ticked, so the rows take it over as well as the
      // stored copy. Setting only one of the two would leave the page dirty after a good save.
      setFound({ ...found, chosen: metrics });
      setStored(metrics);
      beginJoin(createJoin);
      setOutcome('updated');
    });

  return (
    <Page
      title={t('athleteSettings.menu.metrics')}
      icon="ion/bar-chart-outline"
      whose={id}
      loading={loading}
      error={error}
      tryAgain={load}
      bottom={
        outcome && (
          <DataText
            accessibilityRole={outcome === 'saveFailed' ? 'alert' : undefined}
            live
            style={[
              styles.text,
              { color: outcome === 'saveFailed' ? theme.errorText : theme.accentText },
            ]}
          >
            {t(`athleteSettings.metrics.${outcome}`)}
          </DataText>
        )
      }
      save={
        found && {
          label: t(`athleteSettings.metrics.${busy ? 'saving' : 'save'}`),
          disabled: busy,
          onPress: () => void save(),
        }
      }
    >
      <DataText style={[styles.text, { color: theme.textSubtle }]}>
        {t('athleteSettings.metrics.intro')}
      </DataText>
      {found?.options.length === 0 && (
        <DataText style={[styles.text, { color: theme.textSubtle }]}>
          {t('athleteSettings.metrics.empty')}
        </DataText>
      )}
      {found && found.options.length > 0 && (
        <Options
          {...found}
          disabled={busy}
          onToggle={(metric) => {
            // The message of the last save no longer fits once the choice changes.
            setOutcome(undefined);
            setFound({ ...found, chosen: toggleId(found.chosen, metric) });
          }}
        />
      )}
    </Page>
  );
}

interface OptionsProps extends Found {
  disabled: boolean;
  onToggle: (id: number) => void;
}

function Options({ options, chosen, disabled, onToggle }: OptionsProps) {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  return (
    <MenuCard>
      {options.map((option, at) => {
        // The chosen ids are numbers and includes compares strictly: an option id that came as the
        // text "4" would not be found in [4] without this.
        const id = Number(option.id);
        const ticked = chosen.includes(id);
        return (
          <ChoiceRow
            key={id}
            accessibilityLabel={metricLabel(option, locale)}
            checked={ticked}
            disabled={disabled}
            onPress={() => onToggle(id)}
            style={[
              styles.option,
              at < options.length - 1 && [styles.line, { borderBottomColor: theme.hairline }],
            ]}
          >
            <DataText kind="title" style={styles.label}>
              {metricLabel(option, locale)}
            </DataText>
          </ChoiceRow>
        );
      })}
    </MenuCard>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 13, lineHeight: 21 },
  option: { minHeight: 52, paddingHorizontal: 16, borderRadius: 0 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
  label: { flex: 1 },
});
