/*
 * Lays out the input controls in their variants, with live state behind them. Samples of one
 * control share one value through a common props object, so moving one moves its siblings and
 * shows that they follow a value set elsewhere. Anything added to such an object reaches every
 * variant that spreads it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSFilterChip } from '#/design/controls/DSFilterChip';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DSSlider } from '#/design/controls/DSSlider';
import { Wheel } from '#/design/controls/Wheel';
import { XeltoSurface } from '#/design/controls/XeltoSurface';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { XeltoTag } from '#/design/controls/XeltoTag';
import { XeltoWizard } from '#/design/controls/XeltoWizard';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { clockText } from '#/locale/clockText';
import { ReorderSample } from './ReorderSample';
import { Sample } from './Sample';

/**
 * The values are numbers, so a segment's value need not be its label. The last option is disabled,
 * to show a segment that cannot be chosen.
 */
const periods = [
  { value: 7, label: 'هفته' },
  { value: 30, label: 'ماه' },
  { value: 365, label: 'سال' },
  { value: 0, label: 'همه', disabled: true },
];
/**
 * Seven labels of mixed length and script, which is what the scrolling strips are meant to cope
 * with. Each label is its own value and so must be unique.
 */
const metrics = [
  'توان',
  'ضربان قلب',
  'Heart rate variability',
  'سرعت',
  'آهنگ گام',
  'ارتفاع',
  'TSS',
].map((label) => ({ value: label, label }));
/**
 * The icon is a function because the control supplies the colour.
 */
const views = ['روز', 'هفته', 'ماه'].map((label) => ({
  value: label,
  label,
  icon: (color: string) => <Icon name="ion/settings-outline" size={18} color={color} />,
}));
/**
 * 901 entries, for 0 to 900, built once at module level rather than on every render. The index
 * equals the number passed to clockText, so the wheel's selected index of 300 shows
 * clockText(300).
 */
const paces = Array.from({ length: 901 }, (_, at) => clockText(at));
/**
 * `as const` keeps the literal names, which the surface's `elevation` prop needs; the same names
 * serve as keys and as the text shown.
 */
const elevations = ['raised', 'raisedSm', 'inset'] as const;

export function ControlsGallery() {
  const theme = useXeltoTheme();
  const [period, setPeriod] = useState(30);
  // Must equal one of the values in `metrics`, as `view` must in `views`; nothing ties the strings
  // together.
  const [metric, setMetric] = useState('توان');
  const [view, setView] = useState('روز');
  const [on, setOn] = useState(true);
  const [pace, setPace] = useState(300);
  const [number, setNumber] = useState(3);
  const tabs = { options: periods, value: period, onChange: setPeriod };
  // `scrollable` sits in the shared object, so both strips scroll and differ only in their
  // buttons.
  const strip = { options: metrics, value: metric, onChange: setMetric, scrollable: true };
  // All four sliders show this one number within 1 to 5. One of them has a step of 0.1, so the
  // others can be handed a fraction such as 3.4. `valueText` is made again from the number on each
  // render.
  const slider = {
    value: number,
    valueText: String(number),
    onValueChange: setNumber,
    minimumValue: 1,
    maximumValue: 5,
  };
  // `selected` and `onSelect` deal in indexes into `paces`, not in the texts. The disabled wheel
  // shares them too, so it turns along with the other two.
  const wheel = {
    options: paces,
    selected: pace,
    onSelect: setPace,
  };
  // Flips the value seen in this render. The second chip borrows only `onPress` and shows the
  // opposite state, so one of the two is active at a time.
  const toggle = { active: on, onPress: () => setOn(!on) };
  // The second switch shows `!on` and has to negate what it reports as well: with `on` true it is
  // off, turning it on reports true, `on` becomes false, and the switch shows on. Chips and tags
  // written without a handler stay as they are. The wheel in a list needs the flexible box around
  // it, as its neighbours in the row take their own width.
  return (
    <>
      <Sample title="DSSegmented">
        <DSSegmented {...tabs} accessibilityLabel="Period" />
        <DSSegmented {...tabs} variant="labels" size="sm" />
        <DSSegmented {...tabs} glass />
        <DSSegmented options={views} value={view} onChange={setView} layout="stacked" />
        <DSSegmented options={views} value={view} onChange={setView} direction="ltr" />
      </Sample>
      <Sample title="Pills: neutral, soft, accent">
        <DSSegmented {...tabs} appearance="pill" />
        <DSSegmented {...tabs} appearance="pill" tone="soft" />
        <DSSegmented {...tabs} appearance="pill" tone="accent" />
      </Sample>
      <Sample title="Scrolling">
        <DSSegmented {...strip} />
        <DSSegmented {...strip} scrollButtons />
      </Sample>
      <Sample title="DSFilterChip" row>
        <DSFilterChip label="دویدن" {...toggle} />
        <DSFilterChip label="Cycling" toneColor="#F5B740" active={!on} onPress={toggle.onPress} />
        <DSFilterChip label="شنا" disabled active />
        <DSFilterChip label="دویدن" appearance="selection" {...toggle} />
        <DSFilterChip label="Cycling" appearance="selection" />
        <DSFilterChip label="شنا" appearance="selection" disabled />
      </Sample>
      <Sample title="DSSlider">
        <DSSlider {...slider} showSteppers showMinMax />
        <DSSlider {...slider} step={0.1} smooth size="large" surface="raised" showSteppers />
        <DSSlider {...slider} compact surface="flat" accentColor="#FF6B3D" />
        <DSSlider {...slider} readOnly showSteppers />
        <DataText style={{ color: theme.text }}>{number}</DataText>
      </Sample>
      <Sample title="Wheel: 901 options; one that is off; a list in browsers">
        <View style={styles.wheels}>
          <Wheel {...wheel} label="Pace" />
          <Wheel
            {...wheel}
            disabled
            label="Target"
            neighbours={1}
            rowHeight={56}
            textStyle={{ fontFamily: theme.fontBold, fontSize: 24 }}
          />
          <View style={styles.list}>
            <Wheel {...wheel} listInBrowsers label="Duration" />
          </View>
        </View>
      </Sample>
      <ReorderSample />
      <Sample title="XeltoSwitch">
        <XeltoSwitch value={on} onValueChange={setOn} label="یادآوری تمرین" />
        <XeltoSwitch value={!on} onValueChange={(value) => setOn(!value)} label="Reminder" />
      </Sample>
      <Sample title="XeltoTag" row>
        {(['neutral', 'inset', 'subtle-pink', 'subtle-cyan', 'pink', 'green', 'blue'] as const).map(
          (variant) => (
            <XeltoTag key={variant} variant={variant} label={variant} dot />
          ),
        )}
        <XeltoTag label="قابل حذف" size="lg" closable />
      </Sample>
      <Sample title="XeltoWizard">
        <XeltoWizard steps={['هدف', 'هفته‌ها', 'بازبینی']} current={1} />
      </Sample>
      <Sample title="XeltoSurface" row>
        {elevations.map((elevation) => (
          <XeltoSurface key={elevation} elevation={elevation} style={styles.surface}>
            <DataText style={{ color: theme.text }}>{elevation}</DataText>
          </XeltoSurface>
        ))}
      </Sample>
    </>
  );
}

/**
 * `list` takes the width the other two wheels leave in the row.
 */
const styles = StyleSheet.create({
  surface: { padding: 20 },
  wheels: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  list: { flex: 1 },
});
