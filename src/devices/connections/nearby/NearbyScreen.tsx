/*
 * Fits one panel into the full-screen device page. The panel's `kind` decides between the search
 * and a device, and the title and the header's options follow from it. The footer turns the
 * actions it is given into buttons. All state belongs to the panel; only a reference to the scroll
 * view is held here.
 */
import { useRef } from 'react';
import { ScrollView, type ScrollViewInstance, StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { ActionButton } from './ActionButton';
import { DeviceConnectionScreen } from './DeviceConnectionScreen';
import { DeviceView } from './DeviceView';
import { savedDevice } from './figures';
import { SearchView } from './SearchView';
import { screenActions } from './screenActions';
import type { Panel } from './usePanel';

function titleOf({ kind, device, devices }: Panel): string {
  if (!kind) return t('nearby.add');
  // The device at hand comes before the saved one. An empty name counts as missing too, so a
  // Garmin device named "" gets the title "Garmin".
  const name = (device ?? savedDevice(devices, kind))?.name;
  return name || (kind === 'garmin' ? 'Garmin' : t(`nearby.kind.${kind}`));
}

interface NearbyScreenProps {
  panel: Panel;
  onOpenRingTrends?: () => void;
}

/** The search for devices, or one device of them. */
export function NearbyScreen({ panel, onOpenRingTrends }: NearbyScreenProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { kind, figures, optionsOpen, toggleOptions } = panel;
  // Opening the options makes the content taller, and that change of size triggers the scroll that
  // brings them into view. While they stay open, later changes of size scroll to the end again.
  const content = useRef<ScrollViewInstance>(null);
  // `kind` is also the key of the scroll view: going from the search to a ring mounts a new one,
  // so the old scroll position isn't carried over.
  return (
    <DeviceConnectionScreen
      visible={panel.screenOpen}
      title={titleOf(panel)}
      backLabel={t('nearby.back')}
      rtl={isRtl}
      onBack={panel.close}
      headerActions={
        kind &&
        !figures.anyBusy && (
          <PressTarget
            accessibilityLabel={t('nearby.options')}
            expanded={optionsOpen}
            onPress={toggleOptions}
            style={styles.options}
          >
            <Icon name="mci/dots-horizontal" size={24} color={theme.text} />
          </PressTarget>
        )
      }
      footer={screenActions(panel, onOpenRingTrends).map((action) => (
        <ActionButton key={action.id} {...action} />
      ))}
    >
      {/* Each view begins at its top; the options stand at its end. */}
      <ScrollView
        key={kind}
        ref={content}
        testID="nearby-device-content"
        contentContainerStyle={styles.content}
        onContentSizeChange={() => optionsOpen && content.current?.scrollToEnd()}
      >
        {kind ? <DeviceView panel={panel} /> : <SearchView panel={panel} />}
      </ScrollView>
    </DeviceConnectionScreen>
  );
}

const styles = StyleSheet.create({
  options: { width: 48, height: 48 },
  content: { gap: 16, paddingHorizontal: 20, paddingVertical: 16 },
});
