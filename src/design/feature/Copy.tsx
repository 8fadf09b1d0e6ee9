import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DataText } from '../text/DataText';
import { font } from '../theme/legacy';
import { useFeatureColors } from './useFeatureColors';

interface CopyProps {
  children?: ReactNode;
  muted?: boolean;
  title?: boolean;
  /** More text than these lines hold is cut off. */
  lines?: number | undefined;
}

/** A piece of text that can be selected. */
export function Copy({ children, muted = false, title = false, lines }: CopyProps) {
  const colors = useFeatureColors();
  return (
    <DataText
      selectable
      numberOfLines={lines}
      accessibilityRole={title ? 'header' : undefined}
      style={[
        title ? font.fontBold : font.font,
        title ? styles.title : styles.body,
        { color: muted ? colors.muted : colors.text },
      ]}
    >
      {children}
    </DataText>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 16, lineHeight: 27 },
  body: { fontSize: 12, lineHeight: 22 },
});
