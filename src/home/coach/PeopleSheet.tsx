import { type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { SheetCross } from '#/design/sheets/SheetCross';
import { FormScrollView } from '#/design/surfaces/FormScrollView';
import { DataText, type DataTextProps } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';

interface PeopleSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Drawn anew whenever the sheet opens. */
  children: ReactNode;
}

/** The sheets in which coaches and athletes find each other. */
export const PeopleSheet = ({ visible, onClose, children }: PeopleSheetProps) => (
  <ModalBase
    avoidKeyboard
    presentation="sheet"
    animationType="slide"
    visible={visible}
    closeLabel={null}
    onRequestClose={onClose}
    style={styles.frame}
  >
    {children}
  </ModalBase>
);

interface PeoplePageProps {
  title: string;
  subtitle?: string;
  onClose: () => void;
  /** Stands still below what scrolls. */
  footer?: ReactNode;
  children: ReactNode;
}

/** What such a sheet shows. Names and numbers of strangers are in it. */
export function PeoplePage({ title, subtitle, onClose, footer, children }: PeoplePageProps) {
  const theme = useXeltoTheme();
  const { top = 0, bottom = 0 } = useContext(SafeAreaInsetsContext) ?? {};
  const hairline = { borderColor: theme.hairline };
  return (
    <View style={[styles.sheet, { marginTop: top + 16, backgroundColor: theme.surface }]}>
      <Row style={[styles.header, hairline]}>
        <SheetCross size={24} onClose={onClose} />
        <View style={styles.titles}>
          <Heading numberOfLines={1} style={styles.title}>
            {title}
          </Heading>
          {subtitle ? (
            <DataText numberOfLines={1} kind="small" tone="subtle" style={styles.subtitle}>
              {subtitle}
            </DataText>
          ) : null}
        </View>
        <View style={styles.counterweight} />
      </Row>
      <FormScrollView
        style={styles.body}
        contentContainerStyle={[styles.content, !footer && { paddingBottom: 20 + bottom }]}
      >
        {children}
      </FormScrollView>
      {footer && (
        <View style={[styles.footer, hairline, { paddingBottom: 12 + bottom }]}>{footer}</View>
      )}
    </View>
  );
}

export function Hint({ text, live }: Pick<DataTextProps, 'live'> & { text: string }) {
  return (
    <DataText live={live} kind="medium" tone="muted">
      {text}
    </DataText>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center' },
  sheet: {
    flex: 1,
    width: '100%',
    maxWidth: 560,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    overflow: 'hidden',
  },
  header: { minHeight: 64, paddingHorizontal: 8, borderBottomWidth: StyleSheet.hairlineWidth },
  titles: { flex: 1, minWidth: 0 },
  title: { fontSize: 17, lineHeight: 27, textAlign: 'center' },
  subtitle: { textAlign: 'center' },
  counterweight: { width: 48 },
  body: { flex: 1 },
  content: { gap: 12, padding: 16 },
  footer: {
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
