/*
 * A dialog that lists the folders of the library, lets the user pick or make one, and saves the
 * given workout there. AddToLibraryModal keeps what outlasts an opening, the writer and a counter,
 * and mounts a new FolderChoice for each opening, so the list and the choice start empty.
 * FolderChoice sends its writes through the writer, notes each success for the rest of the app,
 * and then checks the session before it shows a message. Making a folder leaves the dialog open
 * with that folder selected; saving the workout closes it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { sameId } from '#/backend/store/ids';
import { noteSaved } from '#/backend/store/saved';
import { getState } from '#/backend/store/store';
import type { Id, LibraryExercise, LibraryFolder } from '#/backend/types';
import { orEarlier } from '#/calendar/entries/savedText';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DialogSurface } from '#/design/sheets/DialogSurface';
import { ModalBase } from '#/design/sheets/ModalBase';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { createLibraryWriter, type LibraryWriter, readLibrary } from './libraryWrites';
import { NewFolderRow } from './NewFolderRow';

interface AddToLibraryModalProps {
  visible: boolean;
  workoutData: Partial<LibraryExercise>;
  onRequestClose: () => void;
  /**
   * Called after a successful save in the same session, even if the dialog that started it is no
   * longer current.
   */
  onSuccess?: () => void;
}

/** Saves a workout into a folder of the user's library, also into a new one. */
export function AddToLibraryModal(props: AddToLibraryModalProps) {
  const { visible, onRequestClose } = props;
  // Passed uncalled, so React makes the writer once. It lives above the keyed child and thus stays
  // the same from one opening to the next.
  const [writer] = useState(createLibraryWriter);
  const [opening, setOpening] = useState({ visible, count: 0 });
  // Setting state during the render makes React start over before the child is shown under its old
  // key; the condition is false on that second pass, which ends the loop. The count grows by 1 on
  // opening and by 0 on closing, so the content isn't replaced while the dialog goes away.
  if (opening.visible !== visible) {
    setOpening({ visible, count: opening.count + Number(visible) });
  }
  return (
    <ModalBase
      avoidKeyboard
      visible={visible}
      onRequestClose={onRequestClose}
      style={{ width: '92%', maxWidth: 480 }}
    >
      {/* Each opening begins anew, and hears nothing of the one before. */}
      <FolderChoice key={opening.count} {...props} writer={writer} />
    </ModalBase>
  );
}

interface FolderChoiceProps extends AddToLibraryModalProps {
  writer: LibraryWriter;
}

function FolderChoice({ workoutData, onRequestClose, onSuccess, writer }: FolderChoiceProps) {
  const { height } = useWindowDimensions();
  // Two guards keep the busy states apart: one drives the save button, the other the row for a new
  // folder.
  const saving = useRequestGuard();
  const creating = useRequestGuard();
  const [folders, setFolders] = useState<LibraryFolder[]>([]);
  const [selected, select] = useState<Id>();
  // The list is read on the guard that also makes folders, so everything that sets folders goes
  // through the same one.
  const list = useLoad({ startRead: creating.startRead, read: readLibrary, show: setFolders });

  // The inner function gives true once the folder exists, and false when making it failed or the
  // session has changed meanwhile.
  const create = (lib_name: string) =>
    creating.write(async (answer) => {
      // Stays undefined when the writer can't tell the new id; the folder is then looked for by
      // name in the list read afterwards.
      let id: number | undefined;
      try {
        id = await writer.addFolder(lib_name, folders);
      } catch (failure) {
        await reportFailure(failure, answer);
        return false;
      }
      noteSaved(getState().Me?.user?.id);
      if (!answer.isSameSession()) return false;
      const [text1, text2] = [t('native.neb4a4fb25394'), t('native.n42f79f987da4')];
      Toaster({ type: 'success', text1, text2 });
      // With a known id the folder is shown and selected at once, without waiting for the list and
      // even if that never comes.
      if (id !== undefined) {
        setFolders((all) => [...all, { id, lib_name }]);
        select(id);
      }
      // The folder is made, so a list that doesn't come is no failure.
      const found = await readLibrary().catch(() => undefined);
      // Still true, because the folder was made. Without a new list the one on screen stays, and
      // an outdated answer must not replace it.
      if (!found || !answer.isCurrent()) return true;
      setFolders(found);
      // Here folders is still the list from when create was called, without the new folder. That
      // tells equal names apart: if folder 1 was already called Run and the new list also has a
      // Run with id 5, folder 1 is skipped as known and 5 is found.
      const named = found.find(
        (folder) =>
          folder.lib_name === lib_name && !folders.some((each) => sameId(each.id, folder.id)),
      );
      // With a known id the selection was made above, and the user may have changed it while the
      // list was read.
      if (id === undefined && named) select(named.id);
      return true;
    });

  const save = () =>
    saving.write(async (answer) => {
      // The button is disabled without a selection; this check also narrows the type for the call
      // below.
      if (selected === undefined) return;
      let earlier: readonly Id[];
      try {
        earlier = await writer.addExercise(selected, { exercise: workoutData });
      } catch (failure) {
        // The dialog stays open with its selection after a failure, so the user can press save
        // again.
        return reportFailure(failure, answer);
      }
      noteSaved(getState().Me?.user?.id);
      if (!answer.isSameSession()) return;
      const text2 = orEarlier(t('native.n2ebb39d452c5'), earlier);
      Toaster({ type: 'success', text1: t('native.n86a68c618943'), text2 });
      // Only a dialog that is still current is closed, so a late answer doesn't shut a newer
      // opening. The success callback runs either way, since the workout is stored.
      if (answer.isCurrent()) onRequestClose();
      onSuccess?.();
    });

  return (
    <DialogSurface
      title={t('native.nbeab09af3eef')}
      buttons={
        <>
          <DSButton variant="ghost" label={t('native.n8d4525dba8b6')} onPress={onRequestClose} />
          <DSButton
            label={t('native.n50c8d65df6bb')}
            disabled={selected === undefined}
            loading={saving.busy}
            onPress={() => void save()}
          />
        </>
      }
    >
      <DataText kind="mediumLoose" tone="muted">
        {t('native.n40879ed7d227')}
      </DataText>
      {list.error ? (
        <DSRequestError error={list.error} tryAgain={() => void list.load()} />
      ) : (
        <ScrollView keyboardShouldPersistTaps="handled" style={{ maxHeight: height * 0.42 }}>
          <LoadingContent
            loading={list.loading}
            renderContent={() => (
              <View style={styles.folders}>
                {folders.length === 0 && (
                  <DataText kind="mediumLoose" tone="muted">
                    {t('native.n67686554dbe1')}
                  </DataText>
                )}
                {folders.map((folder) => {
                  // Pressing the chosen folder again clears the selection, which disables the save
                  // button.
                  const chosen = sameId(folder.id, selected);
                  return (
                    <FolderRow
                      key={folder.id}
                      folder={folder}
                      selected={chosen}
                      onPress={() => select(chosen ? undefined : folder.id)}
                    />
                  );
                })}
                <NewFolderRow busy={creating.busy} onCreate={create} />
              </View>
            )}
          />
        </ScrollView>
      )}
    </DialogSurface>
  );
}

interface FolderRowProps {
  folder: LibraryFolder;
  selected: boolean;
  onPress: () => void;
}

function FolderRow({ folder, selected, onPress }: FolderRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // A folder just added by create has only an id and a name, so it counts as 0 exercises until the
  // list is read again.
  const count = t('library.count', { count: folder.exercises?.length ?? 0 });
  return (
    <PressTarget
      selected={selected}
      onPress={onPress}
      style={[
        styles.folder,
        row,
        {
          backgroundColor: selected ? theme.accentSoft : theme.control,
          borderColor: selected ? theme.accentBorder : 'transparent',
        },
      ]}
    >
      <Icon
        name={selected ? 'ion/checkmark-circle' : 'ion/radio-button-off'}
        size={22}
        color={selected ? theme.accentText : theme.textSubtle}
      />
      <View style={styles.names}>
        <DataText numberOfLines={1} kind="large">
          {folder.lib_name}
        </DataText>
        <DataText kind="smallTight" tone="muted">
          {count}
        </DataText>
      </View>
    </PressTarget>
  );
}

/**
 * The border keeps its width and merely turns transparent when a row isn't selected, so selecting
 * doesn't shift the content. The zero minWidth lets the names shrink below the width of their
 * text, so a long one is cut to its line instead of widening the row.
 */
const styles = StyleSheet.create({
  folders: { gap: 8, padding: 3 },
  folder: {
    alignSelf: 'stretch',
    minHeight: 56,
    gap: 12,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 16,
  },
  names: { flex: 1, minWidth: 0 },
});
