import { useState } from 'react';
import { View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { t } from '#/locale/translate';

interface SaveSheetProps {
  visible: boolean;
  /** What stands in the field when the sheet opens. */
  name: string;
  saving: boolean;
  onClose: () => void;
  onSave: (name: string) => void;
}

/** Asks for the name of a comparison that is to be kept. */
export function SaveSheet({ visible, name, saving, onClose, onSave }: SaveSheetProps) {
  const [text, setText] = useState(name);
  const [opened, setOpened] = useState(visible);
  if (opened !== visible) {
    setOpened(visible);
    if (visible) setText(name);
  }
  return (
    <DSBottomSheet
      visible={visible}
      onClose={() => !saving && onClose()}
      title={t('native.n4bd2e84125b5')}
      footer={
        <>
          <DSButton
            variant="ghost"
            label={t('native.nfa7af603d430')}
            disabled={saving}
            onPress={onClose}
          />
          <DSButton
            label={t(saving ? 'native.na143258455bb' : 'native.n8cfe257aece4')}
            disabled={saving}
            onPress={() => onSave(text)}
          />
        </>
      }
    >
      <View>
        <DSInput
          size="sm"
          value={text}
          onChangeText={setText}
          editable={!saving}
          placeholder={t('native.n3b88eba1075a')}
          accessibilityLabel={t('native.n3b88eba1075a')}
        />
      </View>
    </DSBottomSheet>
  );
}
