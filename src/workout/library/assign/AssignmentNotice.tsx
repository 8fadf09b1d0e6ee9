import { StyleSheet } from 'react-native';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';

export interface AssignmentNoticeProps {
  type: 'success' | 'error';
  text: string;
}

/** Says for a while what became of an assignment. */
export function AssignmentNotice({ type, text }: AssignmentNoticeProps) {
  const theme = useXeltoTheme();
  const failed = type === 'error';
  const color = failed ? theme.errorText : theme.successText;
  return (
    <Row
      style={[
        styles.notice,
        { backgroundColor: theme.surfaceRaised, borderColor: failed ? color : theme.hairline },
      ]}
    >
      <Icon
        name={failed ? 'ion/alert-circle-outline' : 'ion/checkmark-circle'}
        size={20}
        color={color}
      />
      <DataText
        accessibilityRole="alert"
        style={[styles.text, { color: failed ? color : theme.text, fontFamily: theme.fontBold }]}
      >
        {text}
      </DataText>
    </Row>
  );
}

const styles = StyleSheet.create({
  notice: {
    minHeight: 44,
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 16,
  },
  text: { flex: 1, fontSize: 13, lineHeight: 22 },
});
