import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { CalendarDateSheet } from '#/design/calendar/CalendarDateSheet';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { useXeltoTheme } from '#/design/theme/provider';
import { DeviceSyncSheet } from '#/devices/usb/DeviceSyncSheet';
import { DSRequestError } from '#/shell/chrome/DSRequestError';
import { Header } from '#/shell/chrome/Header';
import { tellFailure } from '#/shell/chrome/tellFailure';
import { useScreen } from '#/shell/navigation/useScreen';
import { DeleteConfirmModal } from './actions/DeleteConfirmModal';
import { type ItemAction, ItemActionsSheet } from './actions/ItemActionsSheet';
import { openItemAction } from './actions/openItemAction';
import type { AgendaHost, CalendarSheetData, ShareWorkoutButton } from './agenda/agendaHost';
import { CalendarPwaLayout } from './CalendarPwaLayout';
import { useCalendarData } from './data/useCalendarData';
import { useCalendarSelection } from './data/useCalendarSelection';
import { useShownAthlete } from './data/useShownAthlete';
import { todayDateKey } from './days/dayKeys';
import { buildDayMap } from './days/dayMap';
import { useMayEditEntries, useMayEditWorkouts } from './editRights';
import { registerCalendarUpload } from './requests';
import { UploadChooserModal } from './upload/UploadChooserModal';
import { UploadProgressOverlay } from './upload/UploadProgressOverlay';
import { useCalendarUpload } from './upload/useCalendarUpload';
import { usePluggedDevice } from './upload/usePluggedDevice';

interface CalendarProps {
  ShareButton: ShareWorkoutButton;
}

/** The training calendar of the athlete, or of the one whom a coach selected. */
export function Calendar({ ShareButton }: CalendarProps) {
  const theme = useXeltoTheme();
  const { navigation, params } = useScreen<'calendar'>();
  const shown = useShownAthlete();
  const { athleteId } = shown;
  const selection = useCalendarSelection(athleteId);
  const { selectedDateKey, weekAnchor } = selection;
  const data = useCalendarData({
    shown,
    selectedDateKey,
    change: params?.change,
    onError: tellFailure,
  });
  const dayByKey = useMemo(() => buildDayMap(data.items), [data.items]);
  const [askingDate, setAskingDate] = useState(false);
  const [choosingUpload, setChoosingUpload] = useState(false);
  const upload = useCalendarUpload({
    athleteId,
    dateKey: selectedDateKey,
    onUploaded: selection.followTo,
  });
  const device = usePluggedDevice({ busy: upload.busy, isOwn: athleteId === Number(shown.userId) });
  const addWorkouts = () => (device.plugged ? device.open(true) : setChoosingUpload(true));
  useUploadRequests(addWorkouts);
  const item = useItemActions();
  const mayEditWorkouts = useMayEditWorkouts(athleteId);
  const mayEditEntries = useMayEditEntries(athleteId);

  const themeMode = theme.name;
  const athleteName = useAppSelector(({ athlete }) => athlete?.full_name ?? '');
  const { selectDay } = selection;
  const { refresh } = data;
  const { show: onLongPressItem } = item;
  const host = useMemo<AgendaHost>(
    () => ({
      navigation,
      userId: athleteId,
      athleteName,
      themeMode,
      ShareButton,
      onSelectDay: selectDay,
      onLongPressItem,
    }),
    [navigation, athleteId, athleteName, themeMode, ShareButton, selectDay, onLongPressItem],
  );

  return (
    <SafeArea plain style={{ backgroundColor: theme.surface }}>
      <Header navigation={navigation} />
      {data.error && data.items.length === 0 ? (
        <DSRequestError error={data.error} tryAgain={() => void refresh()} />
      ) : (
        <View style={styles.body}>
          <CalendarPwaLayout
            host={host}
            dayByKey={dayByKey}
            selectedDateKey={selectedDateKey}
            weekAnchor={weekAnchor}
            refreshing={data.refreshing}
            onRefresh={() => void refresh()}
            onSelectDay={selectDay}
            onMoveWeeks={selection.moveWeeks}
            onMoveMonths={selection.moveMonths}
            onToday={selection.selectToday}
            onOpenDatePicker={() => setAskingDate(true)}
            onUpload={addWorkouts}
            onEnsureMonth={data.ensureMonth}
          />
          {(data.loading || (upload.busy && !upload.progress)) && <NmLoadingOverlay />}
        </View>
      )}
      <CalendarDateSheet
        visible={askingDate}
        value={selectedDateKey}
        onConfirm={selectDay}
        onRequestClose={() => setAskingDate(false)}
      />
      <UploadChooserModal
        visible={choosingUpload}
        deviceConnected={device.plugged}
        onClose={() => setChoosingUpload(false)}
        onPickFile={() => {
          setChoosingUpload(false);
          void upload.pickFile();
        }}
        onDeviceSync={() => {
          setChoosingUpload(false);
          device.open(false);
        }}
      />
      <DeviceSyncSheet
        visible={device.visible}
        userId={athleteId}
        autoStartSync={device.autoStartSync}
        onClose={device.close}
        onSyncComplete={() => {
          device.close();
          selection.followTo(todayDateKey());
        }}
      />
      <UploadProgressOverlay progress={upload.progress} />
      <ItemActionsSheet
        visible={item.open}
        item={item.shown}
        editable={item.shown?.type === 3 ? mayEditWorkouts : mayEditEntries}
        onClose={item.close}
        onAction={(action) => item.act(action, navigation)}
      />
      <DeleteConfirmModal
        item={item.deleting}
        athleteId={athleteId}
        onClose={item.keep}
        onDeleted={() => selection.followTo(todayDateKey())}
      />
    </SafeArea>
  );
}

/** Opens the upload for other screens that ask for it. */
function useUploadRequests(open: () => void): void {
  const answer = useEffectEvent(open);
  useEffect(() => registerCalendarUpload(() => answer()), []);
}

/** The item that was pressed long, its sheet, and the question before it is deleted. */
function useItemActions() {
  const [shown, setShown] = useState<CalendarSheetData>();
  const [open, setOpen] = useState(false);
  const [deleting, setDeleting] = useState<CalendarSheetData>();
  const [show] = useState(() => (item: CalendarSheetData) => {
    setShown(item);
    setOpen(true);
  });
  return {
    shown,
    open,
    deleting,
    show,
    close: () => setOpen(false),
    keep: () => setDeleting(undefined),
    act(action: ItemAction, navigation: AgendaHost['navigation']) {
      setOpen(false);
      if (!shown) return;
      if (action === 'delete') setDeleting(shown);
      else void openItemAction(action, shown, navigation);
    },
  };
}

const styles = StyleSheet.create({ body: { flex: 1 } });
