import { useState } from 'react';
import { DSButton } from '#/design/controls/DSButton';
import { Input } from '#/design/controls/Input';
import { DialogSurface } from '#/design/sheets/DialogSurface';
import { ModalBase } from '#/design/sheets/ModalBase';
import { t } from '#/locale/translate';

interface FolderNameDialogProps {
  /** The folder's name so far; a new folder has none. */
  name?: string;
  /** What was typed before, where that was refused. */
  typed?: string;
  onConfirm: (name: string) => void;
  onClose: () => void;
}

/** Asks for the name of a folder. */
export function FolderNameDialog({ name, typed, onConfirm, onClose }: FolderNameDialogProps) {
  const [text, setText] = useState(typed ?? name ?? '');
  return (
    <ModalBase visible avoidKeyboard onRequestClose={onClose} style={{ width: '86%' }}>
      <DialogSurface
        title={t(name === undefined ? 'native.n75d0239df65e' : 'native.n4a7deb3f91d8')}
        buttons={
          <>
            <DSButton variant="ghost" label={t('native.n8d4525dba8b6')} onPress={onClose} />
            <DSButton
              label={t('native.ndf535a7ee41d')}
              disabled={!text.trim()}
              onPress={() => onConfirm(text.trim())}
            />
          </>
        }
      >
        <Input placeholder={t('native.nd704aad55e62')} value={text} onChange={setText} />
      </DialogSurface>
    </ModalBase>
  );
}
