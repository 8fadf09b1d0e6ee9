/*
 * Renders the text components with strings that are hard to lay out: Persian, Arabic and Latin
 * script in one line, digits of both kinds, signs, ranges, units and dates. The same strings and
 * styles are reused for plain text, input fields, SVG text and chart text, so the results can be
 * compared between components. Lists of kinds and tones are derived from the design tables when
 * the module loads, and theme colours are added at render time. The only state is the content of
 * the numeric input.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg from 'react-native-svg';
import { Row } from '#/design/Row';
import { ChartSvgText, ChartText } from '#/design/text/ChartText';
import { DataSvgText } from '#/design/text/DataSvgText';
import { DataText } from '#/design/text/DataText';
import { DataTextInput } from '#/design/text/DataTextInput';
import { calendarDigits, workoutDigits } from '#/design/text/digits';
import { Icon } from '#/design/text/Icon';
import { type TextKind, type TextTone, textKinds, textTones } from '#/design/text/kinds';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatAnnualImprovement, formatAnnualRecord } from '#/workout-model/recordValues';
import { Sample } from './Sample';

/**
 * Covers cases where reading order can go wrong, such as a minus sign at the start or in the
 * middle of a right-to-left sentence, a hyphen as range or date separator, and Latin units after
 * numbers. Each string is also its React key, so a new one must differ from the rest.
 */
const texts = [
  '42',
  '5.2 km',
  '12:30',
  'FTP',
  '۱۲ کیلومتر',
  'FTP ۲۵۰ وات',
  'دما -3 درجه',
  '-3 درجه سانتی گراد',
  'بازه 10-12 دقیقه در 34.5 km/h',
  'میانگین 1,234.5 متر · 12:30 دقیقه',
  'دامنه ±5 وات، رشد 12 % از پیش',
  '۱۴۰۲/۰۵/۰۱',
  'از 2026-03-05 تا ۱۴۰۵-۰۱-۲۰ هر روز',
  '۱۲ فروردین ۱۴۰۳',
  'الحرارة -3 درجة، المسافة 12.5 km',
  'Threshold 3 × 12 min at 250 W, then easy',
];

/**
 * Object.keys is typed as string[], hence the cast. Reading the table means a tone added there
 * appears here without further work, in the order of its definition.
 */
const tones = Object.keys(textTones) as TextTone[];
/**
 * Drawn at y = 20 + index × 22, so at 20 and 42. The bold chart text follows at a fixed 64 in a
 * drawing 70 high, so a third entry would land on that same line.
 */
const drawings = ['FTP 250 W', 'توان 58 W'];
/**
 * Latin text placed under a Persian line in the same column, so the row shows how both scripts
 * align.
 */
const device = 'Garmin Edge 540';
/**
 * Stands at the end of the row, where the sign has to stay in front of its number.
 */
const tolerance = '±5 W';
/**
 * Must be defined before kinds, which reads it while the module loads.
 */
const bold = 'میانگین ۲۵۰ وات';
/**
 * Each kind is shown as two lines, its own name above the Persian sample. The line break makes the
 * line height of the kind visible as well as its size.
 */
const kinds = (Object.keys(textKinds) as TextKind[]).map((kind) => ({
  kind,
  lines: `${kind}\n${bold}`,
}));

/**
 * DataText also gets children that are not plain strings: an array mixing text with the number
 * 72.5, a bare NaN, and a number with the calendar flag. The improvement formatter is called with
 * 12.4 and with -3, to show both signs.
 */
export function TextGallery() {
  const theme = useXeltoTheme();
  // Starts with Persian digits. The input is controlled, so it shows what onChangeText last
  // stored.
  const [number, setNumber] = useState('۱۲۳');
  const style = { color: theme.text, fontSize: 16 };
  // Here x is half of the drawing's width of 280, which centres the text together with the middle
  // anchor. Without as const, textAnchor would widen to string and no longer fit the prop's type.
  const drawing = { x: 140, fontSize: 15, fill: theme.text, textAnchor: 'middle' } as const;
  // Shared by both inputs; the static part holds the dimensions, and the theme adds text and
  // border colour.
  const field = [styles.field, { color: theme.text, borderColor: theme.accentBorder }];
  return (
    <>
      <Sample title="DataText">
        {texts.map((text) => (
          <DataText key={text} style={style}>
            {text}
          </DataText>
        ))}
        <DataText style={[style, { fontFamily: theme.fontBold }]}>{['وزن ', 72.5, ' kg']}</DataText>
        <DataText style={style}>{Number.NaN}</DataText>
        <DataText calendar style={style}>
          {12}
        </DataText>
      </Sample>
      <Sample title="DataText, kinds and tones">
        {kinds.map(({ kind, lines }) => (
          <DataText key={kind} kind={kind}>
            {lines}
          </DataText>
        ))}
        {tones.map((tone) => (
          <DataText key={tone} kind="title" tone={tone} bold>
            {tone}
          </DataText>
        ))}
      </Sample>
      <Sample title="Row">
        <Row style={styles.row}>
          <Icon name="ion/settings-outline" color={theme.text} size={20} />
          <View style={styles.grows}>
            <DataText style={style}>{bold}</DataText>
            <DataText style={[style, { color: theme.textSubtle }]}>{device}</DataText>
          </View>
          <DataText style={style}>{tolerance}</DataText>
        </Row>
      </Sample>
      <Sample title="DataTextInput">
        <DataTextInput
          aria-label="Number"
          keyboardType="number-pad"
          value={number}
          onChangeText={setNumber}
          style={field}
        />
        <DataTextInput
          aria-label="Text"
          placeholder="توضیح تمرین"
          placeholderTextColor={theme.textSubtle}
          style={field}
        />
      </Sample>
      <Sample title="DataSvgText, ChartSvgText">
        <Svg width={280} height={70}>
          {drawings.map((text, index) => (
            <DataSvgText key={text} {...drawing} y={20 + index * 22}>
              {text}
            </DataSvgText>
          ))}
          <ChartSvgText {...drawing} y={64} fontWeight="700">
            {bold}
          </ChartSvgText>
        </Svg>
      </Sample>
      <Sample title="ChartText, digit formatters" row>
        <ChartText style={[style, { fontWeight: '700' }]}>{bold}</ChartText>
        <ChartText style={style}>{workoutDigits('۱۲٫۵')}</ChartText>
        <ChartText style={style}>{calendarDigits(12)}</ChartText>
        <ChartText style={style}>{formatAnnualRecord(305.4, 'pace')}</ChartText>
        <ChartText style={style}>{formatAnnualImprovement(12.4)}</ChartText>
        <ChartText style={style}>{formatAnnualImprovement(-3)}</ChartText>
      </Sample>
      <Sample title="Icon" row>
        <View style={styles.icons}>
          <Icon name="ion/close" color={theme.text} />
          <Icon name="ion/chevron-back" color={theme.text} />
          <Icon name="ion/settings-outline" color={theme.accentText} size={24} />
          <Icon name="mci/bike" color={theme.accentText} size={28} />
          <Icon name="feather/check" color={theme.successText} />
          <Icon name="fa6/trophy" color={theme.text} />
        </View>
      </Sample>
    </>
  );
}

/**
 * In the row, grows takes the width left over by the icon and the tolerance, which pushes the
 * tolerance to the far end.
 */
const styles = StyleSheet.create({
  row: { gap: 12 },
  grows: { flex: 1 },
  field: { minHeight: 48, borderWidth: 1, borderRadius: 12, paddingHorizontal: 14, fontSize: 15 },
  icons: { flexDirection: 'row', alignItems: 'center', gap: 16 },
});
