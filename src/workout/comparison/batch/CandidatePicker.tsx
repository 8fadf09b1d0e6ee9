/*
 * Lists the workouts that can be chosen, narrowed first by the search text, then by the switch for
 * selected ones, and finally cut to the pages opened so far. Text, switch and page size live here,
 * while the selection belongs to the parent and changes through onToggle and onClear. Candidates
 * found so far stay on screen while others load, and athletes whose workouts could not be read are
 * named beside a retry. The list is told when the selection is full, so the limit is the same as
 * the one in toggled.
 */
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { ChartNeuCard } from '#/charts/render/card/ChartNeuCard';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { nameList } from '#/shell/chrome/athleteName';
import { LoadFailure } from '#/shell/chrome/LoadFailure';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { BatchCompareCandidateList } from './BatchCompareCandidateList';
import { type BatchCandidate, createCandidateSearch, MAX_SELECTION } from './candidates';
import type { useCandidates } from './useCandidates';

interface CandidatePickerProps {
  /** Names whose workouts of which days are on offer. */
  scope: string;
  /**
   * The whole result of useCandidates, though its weights are not needed here.
   */
  offered: ReturnType<typeof useCandidates>;
  selection: readonly BatchCandidate[];
  onToggle: (candidate: BatchCandidate) => void;
  onClear: () => void;
  /** Leads to the table, which stands below the list. */
  onCompare: () => void;
}

/**
 * Both the length of the first page and the number each press on the button adds.
 */
const PAGE_SIZE = 8;

/** The workouts on offer, some at a time, and the ways to find one among them. */
export function CandidatePicker({
  scope,
  offered,
  selection,
  onToggle,
  onClear,
  onCompare,
}: CandidatePickerProps) {
  const { text: textColor, textMuted } = useXeltoTheme();
  const { locale } = useLocale();
  const [text, setText] = useState('');
  const [onlySelected, setOnlySelected] = useState(false);
  // The size counts only for the list it was set on, named by "of". The empty name at the start
  // matches no list, since the joined name below always contains commas.
  const [page, setPage] = useState({ of: '', size: PAGE_SIZE });
  const { candidates, loading, missing, retry } = offered;
  // biome-ignore lint/correctness/useExhaustiveDependencies: dates follow the language
  const search = useMemo(() => createCandidateSearch(candidates), [candidates, locale]);
  // Made from the whole selection, which may hold workouts outside the days or athletes now on
  // offer. Those count towards the limit but do not appear in the list.
  const selectedIds = new Set(selection.map(({ id }) => id));
  // The memoised search keeps its prepared keys between renders, so a new letter costs just one
  // pass over them.
  const matching = search(text);
  const found = onlySelected ? matching.filter(({ id }) => selectedIds.has(id)) : matching;
  // Another list begins with its first page.
  const list = [scope, onlySelected, text].join();
  // With 24 shown, a change of the text gives another name and the size falls back to 8 in the
  // same render, with no effect to reset it.
  const size = page.of === list ? page.size : PAGE_SIZE;
  // How many the next press reveals. Of 20 found, 8 shown gives min(8, 12) = 8, then 16 shown
  // gives 4, then 24 gives -4, and a value that is not positive hides the button.
  const more = Math.min(PAGE_SIZE, found.length - size);
  // The period is called empty only after every read has ended without a failure; otherwise the
  // spinner or the failure message explains the gap.
  const none = !loading && missing.length === 0 && candidates.length === 0;

  const note = (words: string) => (
    <DataText style={[styles.note, { color: textMuted }]}>{words}</DataText>
  );
  return (
    <ChartNeuCard>
      <Row style={styles.head}>
        <Heading kind="title">{t('native.n3342c92b9127')}</Heading>
        {note(`${selection.length} / ${MAX_SELECTION} ${t('native.n3958c9bcedb4')}`)}
      </Row>
      <DSInput
        losesNothing
        size="sm"
        placeholder={t('native.n1a845f6dfa59')}
        accessibilityLabel={t('native.n1a845f6dfa59')}
        value={text}
        onChangeText={setText}
      />
      <XeltoSwitch
        label={t('native.nb8b1e0f291e5')}
        value={onlySelected}
        onValueChange={setOnlySelected}
      />
      {selection.length > 0 && (
        <Row style={styles.buttons}>
          <DSButton
            size="sm"
            variant="neutral"
            label={t('native.n7b693f1dae87')}
            onPress={() => {
              // The switch goes off with the selection, because "only selected" with nothing
              // selected would leave an empty list.
              onClear();
              setOnlySelected(false);
            }}
          />
          <DSButton
            size="sm"
            variant="neutral"
            label={t('native.nb2e06ebf2795')}
            icon={<Icon name="ion/chevron-down" size={16} color={textColor} />}
            onPress={onCompare}
          />
        </Row>
      )}
      {missing.length > 0 && (
        <LoadFailure onRetry={retry}>
          {t('batch.missingAthletes', { names: nameList(missing) })}
        </LoadFailure>
      )}
      {none && note(t('batch.emptyPeriod'))}
      <LoadingContent
        loading={loading && candidates.length === 0}
        renderContent={() => (
          <BatchCompareCandidateList
            selectedIds={selectedIds}
            onToggle={onToggle}
            items={found.slice(0, size)}
            selectionFull={selection.length >= MAX_SELECTION}
          />
        )}
      />
      {loading && candidates.length > 0 && <NmActivityIndicator />}
      {candidates.length > 0 && found.length === 0 && note(t('native.nc04084dd1b13'))}
      {more > 0 && (
        <DSButton
          size="sm"
          variant="neutral"
          label={t('batch.showMore', { count: more })}
          onPress={() => setPage({ of: list, size: size + PAGE_SIZE })}
        />
      )}
      {found.length > 0 &&
        note(t('batch.showing', { shown: Math.min(size, found.length), all: found.length }))}
    </ChartNeuCard>
  );
}

const styles = StyleSheet.create({
  buttons: { flexWrap: 'wrap', justifyContent: 'center', gap: 10 },
  head: { justifyContent: 'space-between', gap: 12 },
  note: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
});
