import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Id } from '#/backend/types';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DSButton } from '#/design/controls/DSButton';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { IconTile } from '#/shell/page/IconTile';
import { DeviceFile } from './DeviceFile';
import { useDeviceSync } from './useDeviceSync';

interface DeviceSyncSheetProps {
  visible: boolean;
  onClose: () => void;
  /** The athlete whose calendar gets the files. */
  userId: Id | undefined;
  /** Told how many files went up, when all did. */
  onSyncComplete: (uploaded: number) => void;
  /** Sends what is new without being asked. */
  autoStartSync?: boolean;
}

/** Brings the activities of a plugged-in watch or bike computer to the server. */
export function DeviceSyncSheet({
  visible,
  onClose,
  userId,
  onSyncComplete,
  autoStartSync = false,
}: DeviceSyncSheetProps) {
  const theme = useXeltoTheme();
  const { bottom } = useSafeAreaInsets();
  const sync = useDeviceSync({ visible, userId, autoStartSync, onSyncComplete });
  const { folderName, loading, run, taking, chosen } = sync;
  const close = () => {
    if (!taking) onClose();
  };
  return (
    <ModalBase
      visible={visible}
      presentation="bottom-sheet"
      animationType="slide"
      closeLabel={null}
      onRequestClose={close}
      style={styles.place}
    >
      <View style={[styles.sheet, { backgroundColor: theme.surface, paddingBottom: 16 + bottom }]}>
        <Row style={styles.header}>
          <IconTile icon="ion/watch-outline" />
          <View style={styles.words}>
            <Heading style={styles.title}>{t('native.n5035dec34c22')}</Heading>
            <DataText kind="small" tone="muted" style={styles.small}>
              {folderName
                ? t('native.ndd73b07918a1', { p0: folderName })
                : t('native.n886ecdbf67f2')}
            </DataText>
          </View>
          <SheetCross disabled={taking} onClose={close} />
        </Row>
        <LoadingContent loading={loading} renderContent={() => <Content sync={sync} />} />
        <Row style={styles.footer}>
          <DSButton
            label={t(run ? 'native.n43867ae8235f' : 'native.ne2c42259f751')}
            icon={<Icon name="ion/cloud-upload-outline" size={20} color={brandAction.foreground} />}
            loading={run !== undefined}
            disabled={loading || chosen === 0}
            onPress={() => void sync.start()}
            style={styles.start}
          />
          <Tool sync={sync} icon="ion/folder-outline" label="native.ne2a619d66262" forcePick />
          <Tool sync={sync} icon="ion/refresh" label="deviceFiles.refresh" />
        </Row>
      </View>
    </ModalBase>
  );
}

type Sync = ReturnType<typeof useDeviceSync>;

interface ToolProps {
  sync: Sync;
  icon: IconName;
  label: TextKey;
  forcePick?: boolean;
}

/** Reads the device anew, from another folder where that is asked for. */
function Tool({ sync: { run, loading, list }, icon, label, forcePick }: ToolProps) {
  const theme = useXeltoTheme();
  const disabled = run !== undefined || loading;
  return (
    <PressTarget
      accessibilityLabel={t(label)}
      disabled={disabled}
      onPress={() => void list(forcePick)}
      style={[styles.tool, { backgroundColor: theme.control, opacity: disabled ? 0.5 : 1 }]}
    >
      <Icon name={icon} size={20} color={theme.text} />
    </PressTarget>
  );
}

function Content({ sync }: { sync: Sync }) {
  const theme = useXeltoTheme();
  const { height } = useWindowDimensions();
  const { error, rows, run, chosen, choosable, allChosen } = sync;
  if (error || rows.length === 0) {
    return (
      <View style={styles.notice}>
        <Icon
          name={error ? 'ion/warning-outline' : 'ion/folder-outline'}
          size={34}
          color={theme.textMuted}
        />
        <DataText
          accessibilityRole={error ? 'alert' : undefined}
          style={[styles.noticeText, { color: theme.textMuted }]}
        >
          {error ?? t('deviceFiles.none')}
        </DataText>
        <DSButton
          variant="neutral"
          label={t(error ? 'native.ne2a619d66262' : 'native.n68198fd7f125')}
          onPress={() => void sync.list(true)}
        />
      </View>
    );
  }
  const counter = run
    ? t('native.n18ab25402e67', { p0: run.uploaded, p1: run.total })
    : t('native.n790c2a28f10b', { p0: chosen, p1: choosable });
  return (
    <>
      <Row style={[styles.bar, { borderBottomColor: theme.hairline }]}>
        <ChoiceRow
          checked={allChosen}
          disabled={run !== undefined || choosable === 0}
          onPress={sync.toggleAll}
        >
          <DataText style={{ color: theme.text }}>{t('native.n71ca4f747718')}</DataText>
        </ChoiceRow>
        <DataText live="changes" kind="small" tone="muted" style={styles.small}>
          {counter}
        </DataText>
      </Row>
      <FlatList
        data={rows}
        keyExtractor={({ uri }) => uri}
        keyboardShouldPersistTaps="handled"
        style={{ maxHeight: height / 2 }}
        renderItem={({ item }) => (
          <DeviceFile
            row={item}
            running={run !== undefined}
            onToggle={() => sync.toggle(item.uri)}
            onRetry={() => void sync.retry(item)}
          />
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  place: { maxHeight: '80%' },
  sheet: { flexShrink: 1, gap: 12, paddingHorizontal: 16, paddingTop: 16 },
  header: { gap: 12 },
  words: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 26 },
  small: { flexShrink: 1 },
  bar: { justifyContent: 'space-between', gap: 12, borderBottomWidth: StyleSheet.hairlineWidth },
  notice: { alignItems: 'center', gap: 14, paddingVertical: 20 },
  noticeText: { fontSize: 14, lineHeight: 24, textAlign: 'center' },
  footer: { gap: 10 },
  start: { flex: 1 },
  tool: { width: 48, height: 48 },
});
