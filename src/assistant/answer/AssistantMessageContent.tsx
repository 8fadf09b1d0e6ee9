import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { DataText } from '#/design/text/DataText';
import { font } from '#/design/theme/legacy';
import { readParagraphs } from './readableText';

/** What was said, as text: nothing in it loads or opens anything. */
export function AssistantMessageContent({ content }: { content: string }) {
  const { text: color } = useFeatureColors();
  return (
    <View style={styles.column}>
      {readParagraphs(content).map((runs, paragraph) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a paragraph is nothing but its place
        <DataText key={paragraph} prose selectable style={[font.font, styles.text, { color }]}>
          {runs.map(({ text, bold }, at) =>
            bold ? (
              // biome-ignore lint/suspicious/noArrayIndexKey: so is a run
              <DataText key={at} prose style={font.fontBold}>
                {text}
              </DataText>
            ) : (
              text
            ),
          )}
        </DataText>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  text: { fontSize: 14, lineHeight: 26 },
});
