/*
 * Draws a card that offers one chart, with a thumbnail, texts and a button at the foot. Whether
 * the chart is added comes from the holder through `isAdded`; the card itself remembers only that
 * a press on "Add" is being answered. `Action` combines the two to choose between the add button,
 * a short confirmation and the remove button. The chosen theme is also handed down through a
 * provider, so the parts inside follow it without a prop.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { languages } from '#/locale/languages';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { DSButton } from '../controls/DSButton';
import { Row } from '../Row';
import { NmView } from '../surfaces/NmView';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { brandAction, dsControlMetrics, dsIndicatorMetrics } from '../theme/designTokens';
import { useXeltoTheme, XeltoThemeProvider } from '../theme/provider';
import { type ThemeName, type XeltoTheme, xeltoRadii } from '../theme/tokens';
import { DSChartThumb } from './DSChartThumb';

interface DSChartLibCardProps {
  name: string;
  description: string;
  chartType: string;
  color: string;
  category: string;
  categoryColor: string;
  /** The user has this chart; only the holder changes it. */
  isAdded: boolean;
  onAdd: () => void;
  onRemove: () => void;
  theme?: ThemeName;
}

/** How long a press on "Add" is answered before the next one counts. */
const ANSWER_TIME = 1600;

/** Whether a press is being answered, and what takes the next one. */
function useAnsweredPress(onPress: () => void) {
  // The state is there to redraw the card; the decision whether a press counts is made on the ref
  // below.
  const [answering, setAnswering] = useState(false);
  // Holds the running timer, and undefined means that the next press counts. A ref changes at
  // once, whereas the state would still be false for a second press that arrives before the next
  // render.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops the timer when the card goes away, so that it doesn't fire for a card no longer shown.
  useEffect(() => () => clearTimeout(timer.current), []);
  const press = () => {
    // A press during the answer is dropped, not queued: after one at 0 ms, another at 900 ms does
    // nothing, and one at 1700 ms calls `onPress` again.
    if (timer.current !== undefined) return;
    timer.current = setTimeout(() => {
      // Has to be emptied by hand, because a timer that has fired keeps its id and would block
      // every later press.
      timer.current = undefined;
      setAnswering(false);
    }, ANSWER_TIME);
    setAnswering(true);
    onPress();
  };
  return [answering, press] as const;
}

/** A chart to add, in the library's grid. */
export function DSChartLibCard({
  name,
  description,
  chartType,
  color,
  category,
  categoryColor,
  isAdded,
  onAdd,
  onRemove,
  theme: themeName,
}: DSChartLibCardProps) {
  const theme = useXeltoTheme(themeName);
  // Held here: the surface below is another one as soon as the chart is added.
  const [answering, add] = useAnsweredPress(onAdd);
  // The locale decides whether the category is set in spaced capitals, which is done for Latin
  // letters only.
  const { locale } = useLocale();
  return (
    <XeltoThemeProvider theme={theme.name}>
      <NmView
        entrance
        variant={isAdded ? 'inset' : 'raised'}
        borderRadius={22}
        style={styles.card}
        innerStyle={styles.content}
      >
        <NmView
          entrance
          variant="inset"
          borderRadius={14}
          style={styles.thumb}
          innerStyle={styles.thumbContent}
        >
          <DSChartThumb chartType={chartType} color={color} width={80} height={56} />
        </NmView>
        <View style={styles.texts}>
          <Row style={styles.category}>
            <View aria-hidden style={[styles.dot, { backgroundColor: categoryColor }]} />
            <DataText
              numberOfLines={1}
              style={[
                styles.categoryName,
                { color: theme.textSubtle, fontFamily: theme.fontBold },
                languages[locale].letters === 'latin' && styles.upperCase,
              ]}
            >
              {category}
            </DataText>
          </Row>
          <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
            {name}
          </DataText>
          <DataText style={[styles.description, { color: theme.textSubtle }]}>
            {description}
          </DataText>
        </View>
        <Action
          name={name}
          isAdded={isAdded}
          answering={answering}
          add={add}
          onRemove={onRemove}
          theme={theme}
        />
      </NmView>
    </XeltoThemeProvider>
  );
}

/**
 * `add` is the guarded press from `useAnsweredPress`, not the card's `onAdd`, while `onRemove` is
 * passed through as it came.
 */
interface ActionProps extends Pick<DSChartLibCardProps, 'name' | 'isAdded' | 'onRemove'> {
  answering: boolean;
  add: () => void;
  theme: XeltoTheme;
}

/**
 * `isAdded` and `answering` give four cases. Added and answering shows the confirmation, added
 * alone the remove button, and neither the add button. If a press is being answered but the holder
 * hasn't added the chart, the add button stays, disabled, and can be pressed again once the time
 * is over.
 */
function Action({ name, isAdded, answering, add, onRemove, theme }: ActionProps) {
  const added = t('native.nd8021a205867');
  const check = <Icon name="ion/checkmark-sharp" size={13} color={theme.successText} />;
  // Must be asked before the plain `isAdded` case. The confirmation is a view without a press
  // handler, so a quick second tap on the same spot can't remove the chart that was just added.
  if (isAdded && answering) {
    return (
      <View style={[styles.answer, { backgroundColor: theme.surfaceSunken }]}>
        {check}
        <DataText
          style={[styles.answerText, { color: theme.successText, fontFamily: theme.fontBold }]}
        >
          {added}
        </DataText>
      </View>
    );
  }
  // Shared by both buttons, so that size and width stay the same when one replaces the other.
  const button = { size: 'sm', style: styles.button } as const;
  if (isAdded) {
    return (
      <DSButton
        {...button}
        variant="neutral"
        label={added}
        icon={check}
        accessibilityLabel={`${added}؛ ${t('dsControls.removeChart')} ${name}`}
        onPress={onRemove}
      />
    );
  }
  // The chart's name is added to the spoken label only, because the visible one would read the
  // same on every card.
  const label = t('native.n50c8d65df6bb');
  return (
    <DSButton
      {...button}
      label={label}
      icon={<Icon name="ion/add-sharp" size={13} color={brandAction.foreground} />}
      accessibilityLabel={`${label} ${name}`}
      disabled={answering}
      onPress={add}
    />
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1 },
  content: { flexGrow: 1, gap: 10, padding: 14 },
  thumb: { width: '100%', height: 72 },
  thumbContent: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  /** The buttons of neighbouring cards stand in one line. */
  texts: { flexGrow: 1, gap: 2 },
  category: { gap: 4 },
  dot: {
    width: dsIndicatorMetrics.categoryDotSize,
    height: dsIndicatorMetrics.categoryDotSize,
    borderRadius: dsIndicatorMetrics.categoryDotSize / 2,
  },
  categoryName: { flexShrink: 1, fontSize: 8, fontWeight: '800' },
  upperCase: { letterSpacing: 1.2, textTransform: 'uppercase' },
  name: { marginTop: 1, fontSize: 13, fontWeight: '700', lineHeight: 18 },
  description: { marginTop: 2, fontSize: 10, lineHeight: 14 },
  button: { width: '100%' },
  answer: {
    minHeight: dsControlMetrics.minTouchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    borderRadius: xeltoRadii.pill,
  },
  answerText: { fontSize: 12, fontWeight: '700' },
});
