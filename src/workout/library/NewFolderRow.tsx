import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';

interface NewFolderRowProps {
  busy: boolean;
  /** Answers whether the folder was made; its name is kept for another try otherwise. */
  onCreate: (name: string) => Promise<boolean | undefined>;
}

/** A button that becomes the field for a new folder's name. */
export function NewFolderRow({ busy, onCreate }: NewFolderRowProps) {
  const theme = useXeltoTheme();
  const [name, setName] = useState<string>();
  if (name === undefined) {
    return (
      <DSButton
        variant="neutral"
        size="sm"
        icon={<Icon name="ion/add" size={18} color={theme.text} />}
        label={t('native.ncb00970870ff')}
        onPress={() => setName('')}
      />
    );
  }
  const trimmed = name.trim();
  const create = async () => {
    if (trimmed && !busy && (await onCreate(trimmed))) setName(undefined);
  };
  return (
    <Row style={styles.row}>
      <DSInput
        autoFocus
        size="sm"
        accessibilityLabel={t('native.nad82d42cf727')}
        placeholder={t('native.nad82d42cf727')}
        value={name}
        editable={!busy}
        onChangeText={setName}
        returnKeyType="done"
        onSubmitEditing={() => void create()}
        containerStyle={styles.field}
      />
      <PressTarget
        accessibilityLabel={t('native.ncb00970870ff')}
        disabled={!trimmed}
        busy={busy}
        onPress={() => void create()}
      >
        {busy ? (
          <NmActivityIndicator size="small" color={theme.accentText} />
        ) : (
          <Icon
            name="ion/checkmark"
            size={24}
            color={trimmed ? theme.accentText : theme.textSubtle}
          />
        )}
      </PressTarget>
      <PressTarget
        accessibilityLabel={t('native.n8d4525dba8b6')}
        onPress={() => setName(undefined)}
      >
        <Icon name="ion/close" size={22} color={theme.textMuted} />
      </PressTarget>
    </Row>
  );
}

const styles = StyleSheet.create({ row: { gap: 4 }, field: { flex: 1, minWidth: 0 } });
