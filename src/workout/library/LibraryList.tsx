import { memo, type ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { LibraryExercise } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { CardEntranceOrder, EnterOnce } from '#/design/motion/cardEntrance';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { pageContent } from '#/shell/page/pageContent';
import type { ShownFolder } from './filterLibraryExercises';
import { LibraryExerciseCard } from './LibraryExerciseCard';
import { LibraryFolderHeader } from './LibraryFolderHeader';
import { type LibraryRow, libraryRows } from './libraryRows';

export interface LibraryActs {
  toggle: (folder: ShownFolder) => void;
  addTo: (folder: ShownFolder) => void;
  folderMenu: (folder: ShownFolder) => void;
  edit: (exercise: LibraryExercise) => void;
  exerciseMenu: (exercise: LibraryExercise) => void;
  assign: (exercise: LibraryExercise) => void;
}

interface LibraryListProps {
  folders: readonly ShownFolder[];
  acts: LibraryActs;
  /** What a search finds stands there at once. */
  filtered: boolean;
  refreshing: boolean;
  onRefresh: () => void;
  /** Scrolls with the folders. */
  top: ReactElement;
  empty: ReactElement;
}

/** Folders and saved workouts; only those near the screen are drawn. */
export const LibraryList = ({
  folders,
  acts,
  filtered,
  refreshing,
  onRefresh,
  top,
  empty,
}: LibraryListProps) => (
  <FlatList
    data={libraryRows(folders)}
    keyExtractor={({ key }) => key}
    renderItem={({ item }) => (
      <EnterOnce id={item.key} kept={filtered}>
        <Item row={item} acts={acts} />
      </EnterOnce>
    )}
    initialNumToRender={5}
    maxToRenderPerBatch={4}
    windowSize={5}
    keyboardShouldPersistTaps="handled"
    keyboardDismissMode="on-drag"
    showsVerticalScrollIndicator={false}
    contentContainerStyle={[pageContent, styles.list]}
    ListHeaderComponent={top}
    ListEmptyComponent={empty}
    renderScrollComponent={(scroll) => (
      <RefreshableScrollView {...scroll} refreshing={refreshing} onRefresh={onRefresh} />
    )}
  />
);

const Item = memo(({ row, acts }: { row: LibraryRow; acts: LibraryActs }) => {
  if (row.kind === 'exercise') {
    const { exercise, place } = row;
    return (
      <CardEntranceOrder value={place}>
        <RecordBoundary>
          <LibraryExerciseCard
            exercise={exercise}
            onEdit={() => acts.edit(exercise)}
            onMenu={() => acts.exerciseMenu(exercise)}
            onCalendar={() => acts.assign(exercise)}
          />
        </RecordBoundary>
      </CardEntranceOrder>
    );
  }
  const { folder } = row;
  if (row.kind === 'empty') return <EmptyFolder onAdd={() => acts.addTo(folder)} />;
  return (
    <NeumorphicSurface entrance innerStyle={styles.folder}>
      <LibraryFolderHeader
        name={folder.lib_name ?? ''}
        count={folder.exercises?.length ?? 0}
        expanded={!folder.collapsed}
        onToggle={() => acts.toggle(folder)}
        onAdd={() => acts.addTo(folder)}
        onMenu={() => acts.folderMenu(folder)}
      />
    </NeumorphicSurface>
  );
});

function EmptyFolder({ onAdd }: { onAdd: () => void }) {
  const theme = useXeltoTheme();
  return (
    <View style={styles.empty}>
      <DataText kind="mediumLoose" tone="muted" style={styles.text}>
        {t('native.n27ef07a8b090')}
      </DataText>
      <DSButton
        variant="neutral"
        size="sm"
        icon={<Icon name="ion/add" size={18} color={theme.text} />}
        label={t('native.n757402d5cd03')}
        onPress={onAdd}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 12 },
  folder: { paddingVertical: 8, paddingHorizontal: 12 },
  empty: { alignItems: 'center', gap: 10, paddingVertical: 12 },
  text: { textAlign: 'center' },
});
