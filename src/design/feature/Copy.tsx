import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DataText, type DataTextProps } from '../text/DataText';
import { font } from '../theme/legacy';
import { useFeatureColors } from './useFeatureColors';

interface CopyProps extends Pick<DataTextProps, 'live'> {
  children?: ReactNode;
  muted?: boolean;
  title?: boolean;
  /** Heads a column: looks like a title, but nobody looks for it among those. */
  columnTitle?: boolean;
  /** More text than these lines hold is cut off. */
  lines?: number | undefined;
}

/** A piece of text that can be selected. */
export function Copy({
  children,
  muted = false,
  title = false,
  columnTitle = false,
  lines,
  live,
}: CopyProps) {
  const colors = useFeatureColors();
  const bold = title || columnTitle;
  return (
    <DataText
      selectable
      prose
      live={live}
      numberOfLines={lines}
      accessibilityRole={title ? 'header' : undefined}
      style={[
        bold ? font.fontBold : font.font,
        bold ? styles.title : styles.body,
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
