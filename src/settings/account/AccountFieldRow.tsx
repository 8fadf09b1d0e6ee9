import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon, type IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';

interface AccountFieldRowProps {
  icon: IconName;
  label: string;
  /** Said more quietly after the label. */
  note?: string;
  /** Stands at the row's end. */
  trailing?: ReactNode;
  /** Without a line above it. */
  first?: boolean;
  children: ReactNode;
}

/** One line of a profile: what it is above what it holds. */
export function AccountFieldRow({
  icon,
  label,
  note,
  trailing,
  first = false,
  children,
}: AccountFieldRowProps) {
  const theme = useXeltoTheme();
  return (
    <Row style={[styles.row, !first && [styles.line, { borderTopColor: theme.hairline }]]}>
      <Icon name={icon} size={20} color={theme.accentText} />
      <View style={styles.content}>
        <DataText kind="mediumTight" tone="muted">
          {note ? `${label} ${note}` : label}
        </DataText>
        {children}
      </View>
      {trailing}
    </Row>
  );
}

const styles = StyleSheet.create({
  row: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  content: { flex: 1, minWidth: 0, gap: 6 },
});
