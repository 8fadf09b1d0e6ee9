import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

const SHORT_LIST = 3;
const BULLET = '•';

export function ReleaseNotes({ notes }: { notes: string[] }) {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const [expanded, setExpanded] = useState(false);
  if (notes.length === 0) return null;
  const text = { flex: 1, color: theme.text } as const;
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
        <Row key={at} style={styles.note}>
          <DataText style={[styles.text, { color: theme.accentText }]}>{BULLET}</DataText>
          <DataText style={[text, styles.text]}>{note}</DataText>
        </Row>
      ))}
      {notes.length > SHORT_LIST && (
        <PressTarget
          expanded={expanded}
          onPress={() => setExpanded(!expanded)}
          style={[styles.toggle, row]}
        >
          <DataText style={[styles.text, { color: theme.accentText, fontFamily: theme.fontBold }]}>
            {t(expanded ? 'updater.less' : 'updater.details')}
          </DataText>
          <Icon
            name={expanded ? 'ion/chevron-up' : `ion/${chevronForwardIcon}`}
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
  note: { alignItems: 'stretch', gap: 8, paddingVertical: 3 },
  text: { fontSize: 14, lineHeight: 22 },
  toggle: { alignSelf: 'stretch', justifyContent: 'flex-start', gap: 6 },
});
