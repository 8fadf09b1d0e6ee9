import { type ReactNode, useState } from 'react';
import { DSButton } from '#/design/controls/DSButton';
import { DialogSurface } from '#/design/sheets/DialogSurface';
import { ModalBase } from '#/design/sheets/ModalBase';
import { useXeltoTheme } from '#/design/theme/provider';
import { timeOfDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { openClock, TimePicker } from '#/platform/TimePicker';

interface TimeChoiceProps {
  /** Gets a time of day such as "07:05". */
  onChange: (time: string) => void;
  /** What opens the system's time picker. */
  children: (open: () => void) => ReactNode;
}

/** Asks for a time of day, starting at the present one. */
export function TimeChoice({ onChange, children }: TimeChoiceProps) {
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      {children(() => (openClock ? openClock(onChange) : setOpen(true)))}
      <ModalBase visible={open} onRequestClose={close}>
        {open && <TimeCard onConfirm={onChange} onClose={close} />}
      </ModalBase>
    </>
  );
}

function TimeCard({ onConfirm, onClose }: { onConfirm(time: string): void; onClose(): void }) {
  const theme = useXeltoTheme();
  const [time, setTime] = useState<string | undefined>(() => timeOfDay(new Date()));
  const title = t('dsControls.chooseTime');
  const confirm = () => {
    if (time) onConfirm(time);
    onClose();
  };
  return (
    <DialogSurface
      title={title}
      buttons={
        <>
          <DSButton variant="ghost" label={t('common.cancel')} onPress={onClose} />
          <DSButton label={t('common.confirm')} disabled={!time} onPress={confirm} />
        </>
      }
    >
      <TimePicker
        label={title}
        dark={theme.name === 'dark'}
        fontFamily={theme.fontBold}
        onChange={setTime}
      />
    </DialogSurface>
  );
}
