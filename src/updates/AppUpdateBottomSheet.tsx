import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PressTarget } from '#/design/motion/PressTarget';
import { wayOut } from '#/design/motion/waysOut';
import { Row } from '#/design/Row';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { createApkUpdate, idleUpdate, installsInApp, releaseNotes } from './apkUpdate';
import type { ApkVersionReply } from './apkVersion';
import { ReleaseNotes } from './ReleaseNotes';
import { UpdateProgressBlock } from './UpdateProgressBlock';
import { UpdateSheetFrame } from './UpdateSheetFrame';

interface AppUpdateBottomSheetProps {
  visible: boolean;
  data: ApkVersionReply;
  currentVersion: string;
  /** A forced update has none. */
  onDismiss?: () => void;
}

/** Offers a newer installer package; a forced one leaves no way around it. */
export function AppUpdateBottomSheet({
  visible,
  data,
  currentVersion,
  onDismiss,
}: AppUpdateBottomSheetProps) {
  const { bottom } = useSafeAreaInsets();
  const theme = useXeltoTheme();
  const [state, setState] = useState(idleUpdate);
  const [update] = useState(() => createApkUpdate(setState));
  const [showing, setShowing] = useState(0);
  useEffect(() => {
    if (!visible) return;
    update.reset();
    setShowing((count) => count + 1);
  }, [visible, update]);
  // What still runs when the sheet is gone must not open an installer.
  useEffect(() => update.reset, [update]);

  const { phase, progress, error } = state;
  const busy = phase === 'downloading' || phase === 'installing';
  const dismissible = !data.is_force && !busy;
  const dismiss = () => {
    if (dismissible) onDismiss?.();
  };
  const action =
    phase === 'error'
      ? 'native.n8ea79cd585d1'
      : installsInApp(data)
        ? 'native.nb099b11b8ad2'
        : 'native.n41aeee6d0f55';

  return (
    <UpdateSheetFrame visible={visible} onRequestClose={dismiss}>
      <Row style={styles.header}>
        <View style={[styles.ring, { borderColor: theme.accent }]}>
          <Icon name="ion/download-outline" size={24} color={theme.accentText} />
        </View>
        <View style={styles.titles}>
          <Heading style={styles.title}>{t('updater.title')}</Heading>
          <DataText kind="mediumTight" tone="muted">
            {t('updater.version', { version: data.latest_version })}
          </DataText>
          <DataText style={[styles.current, { color: theme.textMuted }]}>
            {[t('native.ne53e03cf5877'), currentVersion].join(' · ')}
          </DataText>
        </View>
        {dismissible && (
          <PressTarget ref={wayOut} accessibilityLabel={t('updater.close')} onPress={dismiss}>
            <View style={[styles.close, { backgroundColor: theme.control }]}>
              <Icon name="ion/close" size={20} color={theme.text} />
            </View>
          </PressTarget>
        )}
      </Row>

      <FormScrollView bounces={false} style={styles.body} contentContainerStyle={styles.content}>
        {data.is_force && (
          <DataText kind="large" tone="accent">
            {t('native.nefac732a3162')}
          </DataText>
        )}
        <ReleaseNotes key={showing} notes={releaseNotes(data.changelog)} />
      </FormScrollView>

      <View
        style={[styles.footer, { paddingBottom: bottom + 16, borderTopColor: theme.glassBorder }]}
      >
        {phase === 'downloading' && <UpdateProgressBlock progress={progress} />}
        {phase === 'installing' && (
          <DataText live kind="large">
            {t('native.nbd75f94f370d')}
          </DataText>
        )}
        {phase === 'error' && (
          <DataText accessibilityRole="alert" kind="large" tone="error">
            {error}
          </DataText>
        )}
        {!busy && (
          <PressTarget
            onPress={() => void update.start(data)}
            style={({ motion }) => [styles.button, { backgroundColor: theme.accent }, motion]}
          >
            <DataText style={[styles.label, { color: theme.onAccent, fontFamily: theme.fontBold }]}>
              {t(action)}
            </DataText>
          </PressTarget>
        )}
        {dismissible && (
          <PressTarget
            onPress={dismiss}
            style={({ motion }) => [
              styles.button,
              styles.outlined,
              { borderColor: theme.glassBorder },
              motion,
            ]}
          >
            <DataText style={[styles.label, { color: theme.text }]}>
              {t('native.neb7d9cfb16f6')}
            </DataText>
          </PressTarget>
        )}
      </View>
    </UpdateSheetFrame>
  );
}

const styles = StyleSheet.create({
  header: { gap: 14, paddingHorizontal: 20, paddingTop: 14 },
  ring: {
    width: 46,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 23,
  },
  titles: { flex: 1 },
  title: { fontSize: 20, lineHeight: 30 },
  current: { fontSize: 11, lineHeight: 17 },
  close: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 14, paddingHorizontal: 20, paddingVertical: 16 },
  footer: { gap: 10, paddingHorizontal: 20, paddingTop: 14, borderTopWidth: 1 },
  button: { alignSelf: 'stretch', paddingHorizontal: 20, borderRadius: 25 },
  outlined: { borderWidth: 1 },
  label: { fontSize: 16, lineHeight: 24 },
});
