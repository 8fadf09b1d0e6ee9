/*
 * Shows the modals, loaders, progress bars and pull to refresh. A single name in state says which
 * modal is open, so at most one is visible, and the same close function serves them all. The
 * remaining samples stand still, except for the scroll view, whose refreshing flag goes on with a
 * pull and off again by a timer.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { CentredPanel } from '#/design/sheets/CentredPanel';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { Loading, LoadingModal } from '#/design/sheets/Loading';
import { ModalBase } from '#/design/sheets/ModalBase';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { NmLoader } from '#/design/sheets/NmLoader';
import { NmLoadingOverlay } from '#/design/sheets/NmLoadingOverlay';
import { RefreshableScrollView } from '#/design/sheets/RefreshableScrollView';
import { XeltoProgressBar } from '#/design/sheets/XeltoProgressBar';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { Sample } from './Sample';

/**
 * Each name is a button's label, its key and the value that open is compared with below. Since
 * open is a plain string, a name changed only here would leave a button that opens nothing,
 * without a type error.
 */
const modals = ['DSBottomSheet', 'dialog', 'bottom-sheet', 'CentredPanel', 'LoadingModal'] as const;

const plan = 'هر هفته ۳ تمرین 45 دقیقه‌ای';
/**
 * Numbered from 1 to 14, which makes each text unique and lets it serve as the key. The many lines
 * give the sheet a long body under its title and above its footer.
 */
const workouts = Array.from({ length: 14 }, (_, index) => `تمرین ${index + 1} · 42 km`);

export function SheetsGallery() {
  const theme = useXeltoTheme();
  // Undefined means that no modal is open. Setting another name switches in one update: the
  // sheet's footer button sets 'dialog', which hides the sheet and shows the dialog.
  const [open, setOpen] = useState<string>();
  const [refreshing, setRefreshing] = useState(false);
  const close = () => setOpen(undefined);
  const text = { color: theme.text, fontSize: 14, lineHeight: 22 };
  const panel = [styles.panel, { backgroundColor: theme.surfaceRaised }];
  // One element used by both ModalBase samples and CentredPanel. Its button can call close without
  // knowing which of them is showing, as there is just one name to clear.
  const content = (
    <View style={panel}>
      <DataText style={text}>{plan}</DataText>
      <DSButton label="Close" variant="neutral" onPress={close} />
    </View>
  );
  // LoadingModal doesn't get the shared content and its button, so here it closes only through
  // onRequestClose. Among the bars, the last has a value of 7 with a max of 5, to show one that is
  // past its end.
  return (
    <>
      <Sample title="Modals">
        {modals.map((name) => (
          <DSButton key={name} variant="neutral" label={name} onPress={() => setOpen(name)} />
        ))}
        <DSBottomSheet
          visible={open === 'DSBottomSheet'}
          onClose={close}
          title="انتخاب تمرین 12 کیلومتری"
          subtitle="برنامهٔ این هفته"
          footer={<DSButton label="ادامه" onPress={() => setOpen('dialog')} style={styles.grow} />}
        >
          <DSInput label="نام" placeholder="نام تمرین" />
          {workouts.map((workout) => (
            <DataText key={workout} style={[text, styles.line]}>
              {workout}
            </DataText>
          ))}
        </DSBottomSheet>
        <ModalBase visible={open === 'dialog'} onRequestClose={close}>
          {content}
        </ModalBase>
        <ModalBase
          visible={open === 'bottom-sheet'}
          presentation="bottom-sheet"
          animationType="slide"
          onRequestClose={close}
        >
          {content}
        </ModalBase>
        <CentredPanel visible={open === 'CentredPanel'} onRequestClose={close}>
          {content}
        </CentredPanel>
        <LoadingModal
          visible={open === 'LoadingModal'}
          message="در حال ذخیره"
          onRequestClose={close}
        />
      </Sample>
      <Sample title="NmLoader, NmActivityIndicator" row>
        {(['xs', 'sm', 'md', 'lg'] as const).map((size) => (
          <NmLoader key={size} size={size} />
        ))}
        <NmActivityIndicator color={theme.text} />
        <NmActivityIndicator size="large" color={theme.accentText} />
      </Sample>
      <Sample title="NmLoadingOverlay, Loading">
        <View style={styles.area}>
          <NmLoadingOverlay message="در حال دریافت تمرین‌ها" detail="این کار چند لحظه طول می‌کشد" />
        </View>
        <View style={styles.area}>
          <NmLoadingOverlay variant="inline" message="در حال بارگذاری فایل" progress={42} />
        </View>
        <View style={styles.area}>
          <Loading />
        </View>
      </Sample>
      <Sample title="XeltoProgressBar">
        <XeltoProgressBar value={30} label="Progress" valueLabel="30%" />
        <XeltoProgressBar animated value={72} size="sm" accent="cyan" />
        <XeltoProgressBar value={7} max={5} color={theme.errorText} />
      </Sample>
      <Sample title="RefreshableScrollView">
        <RefreshableScrollView
          refreshing={refreshing}
          onRefresh={() => {
            // The flag is controlled from here, so it has to be set when a pull is reported.
            setRefreshing(true);
            // Ends the refresh after a second; without it the flag would stay true.
            setTimeout(() => setRefreshing(false), 1000);
          }}
          style={styles.scroll}
        >
          <DataText style={text}>{plan}</DataText>
        </RefreshableScrollView>
      </Sample>
    </>
  );
}

/**
 * The fixed heights matter: each loading sample gets an area of 210 to sit in, and the scroll view
 * stays at 60 however long its text is.
 */
const styles = StyleSheet.create({
  panel: { padding: 24, gap: 16, borderRadius: 20 },
  area: { height: 210 },
  line: { paddingVertical: 8, textAlign: 'right' },
  scroll: { height: 60 },
  grow: { flex: 1 },
});
