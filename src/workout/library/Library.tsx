import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resetWorkout } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { LibraryExercise } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { LoadingModal } from '#/design/sheets/Loading';
import { SectionHero } from '#/design/surfaces/SectionHero';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import type { ScreenParams } from '#/shell/navigation/routeParams';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { pageContent } from '#/shell/page/pageContent';
import { AssignmentNotice } from './assign/AssignmentNotice';
import { LibraryCalendarAssignSheet } from './assign/LibraryCalendarAssignSheet';
import { useAssignment } from './assign/useAssignment';
import { ALL_SPORTS, filterLibraryExercises, type ShownFolder } from './filterLibraryExercises';
import { type LibraryDialog, LibraryDialogs } from './LibraryDialogs';
import { type LibraryFilter, LibraryFilters } from './LibraryFilters';
import { type LibraryActs, LibraryList } from './LibraryList';
import { useLibrary } from './useLibrary';

const openingFilter = (params: ScreenParams['library']): LibraryFilter => ({
  name: '',
  sport: String(params?.data?.workoutType ?? ALL_SPORTS),
});

/** The user's saved workouts in their folders, and the way from there into calendars. */
export function Library() {
  useLocale();
  const { params, open } = useScreen<'library'>();
  const library = useLibrary();
  const assignment = useAssignment(library.write, params?.data?.date);
  const [filter, setFilter] = useState(() => openingFilter(params));
  const [dialog, show] = useState<LibraryDialog>();
  const [opened, setOpened] = useState(params);
  if (opened !== params) {
    // Opened again for another day, while it was still there.
    setOpened(params);
    setFilter(openingFilter(params));
    assignment.setDate(params?.data?.date);
  }

  const { folders } = library;
  const wanted = useDeferredValue(filter);
  const shown = filterLibraryExercises(folders, wanted.name, wanted.sport);

  const addTo = async ({ id }: ShownFolder) => {
    await resetWorkout(dispatch);
    open('workoutForm', { data: { libraryId: id, route: 'library' } });
  };
  const edit = ({ id }: LibraryExercise) =>
    open('workoutForm', { data: { exerciseId: id, route: 'libraryEdit' } });
  const acts: LibraryActs = {
    toggle: ({ id }) => library.toggle(id),
    addTo: (folder) => void addTo(folder),
    folderMenu: (folder) => show({ kind: 'folderMenu', folder }),
    edit,
    exerciseMenu: (exercise) => show({ kind: 'exerciseMenu', exercise }),
    assign: assignment.open,
  };

  return (
    <>
      <Page
        title={t('library.title')}
        scroll={false}
        // Messages come down over the top of the page.
        bottom={assignment.notice && <AssignmentNotice {...assignment.notice} />}
        loading={library.loading}
        error={library.error}
        tryAgain={library.load}
      >
        <LibraryList
          folders={shown}
          acts={acts}
          filtered={shown !== folders}
          refreshing={library.refreshing}
          onRefresh={library.refresh}
          top={
            <View style={styles.top}>
              <Toolbar onNewFolder={() => show({ kind: 'newFolder' })} />
              {folders.length > 0 && <LibraryFilters filter={filter} onChange={setFilter} />}
            </View>
          }
          empty={folders.length > 0 ? <NoMatches /> : <NoFolders />}
        />
      </Page>
      <LibraryCalendarAssignSheet {...assignment.sheet} loading={library.busy} />
      <LibraryDialogs
        library={library}
        dialog={dialog}
        show={show}
        onNewExercise={acts.addTo}
        onEditExercise={edit}
      />
      <LoadingModal
        visible={library.busy && !assignment.sheet.visible}
        message={t('native.n803a09257f14')}
      />
    </>
  );
}

function Toolbar({ onNewFolder }: { onNewFolder: () => void }) {
  return (
    <SectionHero
      wide
      section="library"
      size="compact"
      style={styles.hero}
      contentStyle={styles.overArtwork}
    >
      <Row style={styles.toolbar}>
        <DSButton
          size="sm"
          icon={<Icon name="ion/add" size={16} color={brandAction.foreground} />}
          label={t('library.newLibrary')}
          onPress={onNewFolder}
        />
      </Row>
    </SectionHero>
  );
}

function NoMatches() {
  return (
    <DataText live kind="mediumLoose" tone="muted" style={styles.note}>
      {t('library.filter.noMatches')}
    </DataText>
  );
}

function NoFolders() {
  const theme = useXeltoTheme();
  return (
    <View style={styles.empty}>
      <Icon name="ion/folder-outline" size={44} color={theme.textSubtle} />
      <Heading style={styles.emptyTitle}>{t('native.n67686554dbe1')}</Heading>
      <DataText kind="mediumLoose" tone="muted" style={styles.note}>
        {t('native.na96be4ed6e26')}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { gap: 16 },
  hero: { marginTop: -pageContent.padding },
  overArtwork: { paddingTop: 20 },
  toolbar: { justifyContent: 'flex-end' },
  note: { textAlign: 'center' },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 40 },
  emptyTitle: { fontSize: 16, lineHeight: 26 },
});
