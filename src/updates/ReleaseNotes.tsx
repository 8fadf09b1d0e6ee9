import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { localeValue, t } from '#/locale/translate';

const SHORT_LIST = 3;
const BULLET = '•';

export function ReleaseNotes({ notes }: { notes: string[] }) {
  const theme = useXeltoTheme();
  const [expanded, setExpanded] = useState(false);
  if (notes.length === 0) return null;
  const flexDirection = localeValue('row-reverse', 'row');
  const text = { flex: 1, color: theme.text, textAlign: localeValue('right', 'left') } as const;
  return (
    <View>
      <DataText
        accessibilityRole="header"
        style={[text, styles.heading, { fontFamily: theme.fontBold }]}
      >
        {t('updater.whatsNew')}
      </DataText>
      {(expanded ? notes : notes.slice(0, SHORT_LIST)).map((note, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two lines may read the same
        <View key={at} style={[styles.note, { flexDirection }]}>
          <DataText style={[styles.text, { color: theme.accentText }]}>{BULLET}</DataText>
          <DataText style={[text, styles.text]}>{note}</DataText>
        </View>
      ))}
      {notes.length > SHORT_LIST && (
        <PressTarget
          expanded={expanded}
          onPress={() => setExpanded(!expanded)}
          style={[styles.toggle, { flexDirection }]}
        >
          <DataText style={[styles.text, { color: theme.accentText, fontFamily: theme.fontBold }]}>
            {t(expanded ? 'updater.less' : 'updater.details')}
          </DataText>
          <Icon
            name={
              expanded ? 'ion/chevron-up' : localeValue('ion/chevron-back', 'ion/chevron-forward')
            }
            size={16}
            color={theme.accentText}
          />
        </PressTarget>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { fontSize: 17, lineHeight: 26, marginBottom: 8 },
  note: { gap: 8, paddingVertical: 3 },
  text: { fontSize: 14, lineHeight: 22 },
  toggle: { alignSelf: 'stretch', justifyContent: 'flex-start', gap: 6 },
});
