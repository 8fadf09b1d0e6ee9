/*
 * Shows the library in one panel whose body is the catalogue, the charts already added, the list
 * for arranging, or the details of one opened entry. Library holds the tab, search text, unsaved
 * order, opened entry and last problem, and derives the rest on every render: the new chart's
 * setting, a matching chart on the dashboard and the footer button. Adding and removing go out
 * through callbacks, and the result shows once the parent passes new layoutItems. Saving an order
 * runs inside the request guard and closes the library when it succeeds.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { ChartSetting } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSSegmented } from '#/design/controls/DSSegmented';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import type { useAnswer } from '#/shell/requests/useAnswer';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import {
  type DashboardItem,
  type LibraryChartOption,
  OPTIONAL_PERFORMANCE_INSIGHTS,
  type OptionalInsight,
  orderDashboardItems,
} from '../layout/items';
import { ChartStatus } from '../screen/ChartStatus';
import { AddedCharts } from './AddedCharts';
import { ChartArrangeList } from './ChartArrangeList';
import { LibraryCatalogue } from './LibraryCatalogue';
import { LibraryDetails } from './LibraryDetails';
import { LibraryPanel } from './LibraryPanel';
import {
  type LibraryEntry,
  libraryCatalogue,
  libraryVariantMatches,
  type Picked,
  pickedSetting,
  usualChoices,
} from './libraryTypes';

/**
 * The part of the request's answer used here: data fills the catalogue, loading holds it back, and
 * error with retry feed the status shown on the first tab.
 */
type Templates = Pick<
  ReturnType<typeof useAnswer<readonly LibraryChartOption[]>>,
  'data' | 'error' | 'loading' | 'retry'
>;

interface ChartLibraryModalProps {
  visible: boolean;
  /** What charts can be made from, as far as the server has answered. */
  templates: Templates;
  /** What the dashboard shows, in its order. */
  layoutItems: readonly DashboardItem[];
  /** The template that a chart is being made from. */
  adding?: number;
  /** Tells whether the chart was made. */
  onAdd: (templateId: number, setting?: ChartSetting) => Promise<boolean>;
  onAddInsight: (type: OptionalInsight) => void;
  onRemoveInsight: (type: OptionalInsight) => void;
  /** Closes the library and opens the chart's settings. */
  onConfigure: (key: string) => void;
  onSaveOrder: (keys: string[]) => Promise<unknown>;
  onClose: () => void;
}

/** Where charts are added to the dashboard and arranged; each opening begins anew. */
export function ChartLibraryModal({ visible, ...library }: ChartLibraryModalProps) {
  // Remembers the visible value of the last render together with the number of openings since
  // mounting.
  const [opening, setOpening] = useState({ visible, count: 0 });
  // State is set during rendering, so React renders again before any child shows the old key. The
  // condition stops this after one round, because opening.visible then equals visible.
  if (opening.visible !== visible) {
    // Number(visible) adds 1 on opening and 0 on closing. From closed with count 0, opening gives
    // 1 and closing leaves it at 1.
    setOpening({ visible, count: opening.count + Number(visible) });
  }
  // A new key remounts Library and so resets all its state. The key stays the same on closing, so
  // the content does not jump back to the first tab while the sheet slides out.
  return <Library key={opening.count} visible={visible} {...library} />;
}

const TABS = [
  { value: 'all', label: 'charts.library.all' },
  { value: 'added', label: 'charts.library.addedTab' },
  { value: 'arrange', label: 'charts.library.arrange' },
] as const;

/**
 * Narrows a plain string to an optional insight, or gives undefined for any other type, which
 * spares the callers a cast.
 */
const insightOf = (type: string): OptionalInsight | undefined =>
  OPTIONAL_PERFORMANCE_INSIGHTS.find((each) => each === type);

const keysOf = (items: readonly DashboardItem[]): string[] => items.map(({ key }) => key);

function Library({
  visible,
  templates,
  layoutItems,
  adding,
  onAdd,
  onAddInsight,
  onRemoveInsight,
  onConfigure,
  onSaveOrder,
  onClose,
}: ChartLibraryModalProps) {
  useLocale();
  const { busy: saving, write } = useRequestGuard();
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('all');
  const [search, setSearch] = useState('');
  // Keys as last arranged by the user. It stays empty until something is moved, and the
  // dashboard's own order then stands.
  const [order, setOrder] = useState<string[]>([]);
  const [dragging, setDragging] = useState(false);
  // While this is set, the details replace the tabs; undefined leads back to the tab that was open
  // before.
  const [opened, setOpened] = useState<{ entry: LibraryEntry; picked: Picked }>();
  // The values are the last part of a text key under charts.library, so a new one needs a text of
  // that name.
  const [problem, setProblem] = useState<'addFailed' | 'saveFailed'>();

  // Neither closing nor changing tabs is possible while an order is being saved or an item is
  // being dragged.
  const locked = saving || dragging;
  const close = () => {
    if (!locked) onClose();
  };
  // Recomputed from the current layoutItems, so items that change while the library is open are
  // taken into account.
  const arranged = orderDashboardItems(layoutItems, order);
  // A save that failed may have arrived: then the order of before is news, too.
  const moved =
    keysOf(arranged).join('|') !== keysOf(layoutItems).join('|') || problem === 'saveFailed';
  // Undefined when nothing is opened, and also for types without choices.
  const setting = opened && pickedSetting(opened.entry.type, opened.picked);
  // Empty when nothing is opened, since no item has an undefined type.
  const same = layoutItems.filter(({ type }) => type === opened?.entry.type);
  // Compared by what the charts show and not by equal objects, so a chart without a stored setting
  // can match the usual choices.
  const existing = same.find((item) => libraryVariantMatches(item.type, item.setting, setting));

  // Called without an entry it goes back to the tabs. Either way an old problem is cleared, so it
  // does not show under another entry.
  const open = (entry?: LibraryEntry) => {
    setProblem(undefined);
    setOpened(entry && { entry, picked: usualChoices(entry.type) });
  };
  // Serves both the catalogue, which passes no setting because it adds directly just the types
  // without choices, and the footer of the details.
  const add = async ({ id, type }: LibraryEntry, chosen?: ChartSetting) => {
    // One chart is made at a time: a second press does nothing until the parent clears adding.
    if (adding !== undefined) return;
    setProblem(undefined);
    const insight = insightOf(type);
    // Without a template there is nothing to ask onAdd for. An analysis card is added through its
    // own callback, which reports no failure here.
    if (id === undefined) {
      if (insight) onAddInsight(insight);
      return;
    }
    // A rejected promise and an answer of false count as the same failure, so callers need not
    // catch anything.
    const added = await onAdd(id, chosen).catch(() => false);
    if (!added) setProblem('addFailed');
  };
  const save = () =>
    write(async ({ isCurrent }) => {
      setProblem(undefined);
      try {
        // Sends the keys of all arranged items, not just of those that moved.
        await onSaveOrder(keysOf(arranged));
        // The wait may outlast this request's turn, so isCurrent is asked afterwards and not
        // before.
        if (isCurrent()) onClose();
      } catch {
        // Besides showing the message, this keeps the save button enabled through moved, even if
        // the user puts the items back as they were.
        setProblem('saveFailed');
      }
    });

  // Chooses the one button at the bottom: adding for an opened entry, saving on the arrange tab,
  // and closing elsewhere.
  const footer = (): {
    label: KeyBelow<'charts.library'>;
    disabled?: boolean;
    onPress: () => void;
  } => {
    if (opened) {
      const { entry } = opened;
      // The id is checked first because an analysis card has none: with adding undefined as well,
      // a bare comparison would be true and the label would say that it is being added.
      const beingAdded = entry.id !== undefined && adding === entry.id;
      // An exact match wins over a chart of the same type. With a weekly calories chart on the
      // dashboard, picking weekly calories gives existingVariant, picking daily gives addAnother,
      // and a type not yet present gives add.
      const label = existing ? 'existingVariant' : same.length > 0 ? 'addAnother' : 'add';
      return {
        label: beingAdded ? 'adding' : label,
        disabled: existing !== undefined || adding !== undefined,
        onPress: () => add(entry, setting),
      };
    }
    return tab === 'arrange'
      ? { label: saving ? 'saving' : 'save', disabled: !moved || locked, onPress: save }
      : { label: 'done', onPress: close };
  };
  const action = footer();
  const insight = opened && insightOf(opened.entry.type);
  return (
    <LibraryPanel
      visible={visible}
      locked={locked}
      close={close}
      view={opened?.entry.type ?? tab}
      title={opened?.entry.title ?? t('charts.library.title')}
      subtitle={t(opened ? 'charts.library.details' : 'charts.library.subtitle')}
      onBack={opened && (() => open())}
      problem={problem && t(`charts.library.${problem}`)}
      top={
        !opened && (
          <>
            {tab !== 'arrange' && (
              <DSInput
                losesNothing
                size="sm"
                accessibilityLabel={t('charts.library.search')}
                placeholder={t('charts.library.search')}
                value={search}
                onChangeText={setSearch}
              />
            )}
            <DSSegmented
              size="sm"
              options={TABS.map(({ value, label }) => ({
                value,
                label: t(label),
                disabled: locked,
              }))}
              value={tab}
              onChange={(next) => {
                setTab(next);
                setSearch('');
                // An order that was not saved is dropped with the tab, so coming back to arranging
                // starts from the dashboard's order.
                setOrder([]);
                setProblem(undefined);
              }}
            />
            {tab === 'all' && templates.error !== undefined && (
              <ChartStatus loading={false} error={templates.error} onRetry={templates.retry} />
            )}
          </>
        )
      }
      action={
        <DSButton
          label={t(`charts.library.${action.label}`)}
          disabled={action.disabled}
          onPress={action.onPress}
          style={styles.action}
        />
      }
    >
      {opened ? (
        <LibraryDetails
          {...opened}
          setting={setting}
          existing={existing}
          onConfigure={onConfigure}
          onPick={(picked) => setOpened({ ...opened, picked })}
          onRemove={insight && (() => onRemoveInsight(insight))}
        />
      ) : tab === 'all' ? (
        <LoadingContent
          loading={templates.loading}
          renderContent={() => (
            <LibraryCatalogue
              entries={libraryCatalogue(templates.data ?? [])}
              layoutItems={layoutItems}
              search={search}
              adding={adding}
              onOpen={open}
              onAdd={add}
            />
          )}
        />
      ) : tab === 'added' ? (
        <AddedCharts items={layoutItems} search={search} onConfigure={onConfigure} />
      ) : (
        <ChartArrangeList
          items={arranged}
          disabled={saving}
          onOrderChange={setOrder}
          onDraggingChange={setDragging}
        />
      )}
    </LibraryPanel>
  );
}

const styles = StyleSheet.create({ action: { alignSelf: 'stretch' } });
