import { StyleSheet, View } from 'react-native';
import type { LibraryExercise } from '#/backend/types';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { SheetAction } from '#/design/sheets/SheetAction';
import { t } from '#/locale/translate';
import { FolderNameDialog } from './FolderNameDialog';
import type { ShownFolder } from './filterLibraryExercises';
import type { LibraryState } from './useLibrary';

/** What lies over the list, and what it is about. */
export type LibraryDialog =
  | { kind: 'newFolder'; typed?: string }
  | { kind: 'renameFolder'; folder: ShownFolder; typed?: string }
  | { kind: 'folderMenu' | 'deleteFolder'; folder: ShownFolder }
  | { kind: 'exerciseMenu' | 'deleteExercise'; exercise: LibraryExercise };

interface LibraryDialogsProps {
  library: LibraryState;
  dialog?: LibraryDialog;
  show: (dialog?: LibraryDialog) => void;
  onNewExercise: (folder: ShownFolder) => void;
  onEditExercise: (exercise: LibraryExercise) => void;
}

export function LibraryDialogs({
  library,
  dialog,
  show,
  onNewExercise,
  onEditExercise,
}: LibraryDialogsProps) {
  const close = () => show(undefined);
  const then = (act: () => void) => () => {
    close();
    act();
  };
  const found = dialog && 'folder' in dialog ? dialog.folder : undefined;
  // A search shows a part of the folder, and the server's list may come meanwhile.
  const folder = library.folders.find(({ id }) => id === found?.id) ?? found;
  const exercise = dialog && 'exercise' in dialog ? dialog.exercise : undefined;
  const nameFolder = async (typed: string) => {
    close();
    const isNamed = await (folder
      ? library.renameFolder(folder.id, typed)
      : library.addFolder(typed));
    if (!isNamed)
      show(folder ? { kind: 'renameFolder', folder, typed } : { kind: 'newFolder', typed });
  };
  return (
    <>
      <DSBottomSheet
        visible={dialog?.kind === 'folderMenu'}
        onClose={close}
        title={folder?.lib_name ?? ''}
      >
        {folder && (
          <View style={styles.entries}>
            <SheetAction
              label={t('native.n0e4b6c7ab7e6')}
              icon="ion/add"
              onPress={then(() => onNewExercise(folder))}
            />
            <SheetAction
              label={t('native.n11cace9e5255')}
              icon="ion/create-outline"
              onPress={() => show({ kind: 'renameFolder', folder })}
            />
            <SheetAction
              danger
              label={t('native.n662b5376d63d')}
              icon="ion/trash-outline"
              // The phone's copy may not know all that would go with it.
              disabled={library.showsCopy}
              onPress={() => show({ kind: 'deleteFolder', folder })}
            />
          </View>
        )}
      </DSBottomSheet>
      <DSBottomSheet
        visible={dialog?.kind === 'exerciseMenu'}
        onClose={close}
        title={t('native.n9c1d6d71c9b1')}
        subtitle={exercise?.title || t('native.na041e3a60046')}
      >
        {exercise && (
          <View style={styles.entries}>
            <SheetAction
              label={t('native.nbba3f70b5470')}
              icon="ion/create-outline"
              onPress={then(() => onEditExercise(exercise))}
            />
            <SheetAction
              danger
              label={t('native.n4c9e4ec9060c')}
              icon="ion/trash-outline"
              onPress={() => show({ kind: 'deleteExercise', exercise })}
            />
          </View>
        )}
      </DSBottomSheet>
      {(dialog?.kind === 'newFolder' || dialog?.kind === 'renameFolder') && (
        <FolderNameDialog
          name={folder && (folder.lib_name ?? '')}
          typed={dialog.typed}
          onClose={close}
          onConfirm={(name) => void nameFolder(name)}
        />
      )}
      <DeleteDialog
        visible={dialog?.kind === 'deleteFolder' || dialog?.kind === 'deleteExercise'}
        {...deletionQuestion(folder)}
        onClose={close}
        onConfirm={then(() => {
          if (folder) void library.deleteFolder(folder.id);
          else if (exercise) void library.deleteExercise(exercise.id);
        })}
      />
    </>
  );
}

/** Asks about a folder, or else about a workout; what goes with a folder is said. */
function deletionQuestion(folder: ShownFolder | undefined) {
  const noun = t(folder ? 'native.nd5269fa51ac6' : 'native.n811715533106').toLowerCase();
  const question = [t('native.ne0745f44f9d3'), noun, t('native.n8774ef0346a6')].join(' ');
  const count = folder?.exercises?.length ?? 0;
  const whole = folder && t('library.deleteFolder', { name: folder.lib_name ?? '', count });
  return {
    title: `${t('native.n59ca629220a6')} ${noun}`,
    question: [question, whole].filter(Boolean).join('\n'),
    yes: t('native.n1e8b4a8803c5'),
  };
}

const styles = StyleSheet.create({ entries: { gap: 8, paddingBottom: 12 } });
