import { type ReactNode, useState } from 'react';
import { CalendarDateSheet } from '#/design/calendar/CalendarDateSheet';
import { dayOfDateKey, formatDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';

/** Entries of earlier days are not taken. */
const FIRST_DAY = '1399/1/1';

interface EntryDateProps {
  /** A Jalali date such as 1403/05/02. */
  date: string;
  onChange: (date: string) => void;
  /** What shows the day, as the form draws it, and opens the sheet. */
  children: (label: string, open: () => void) => ReactNode;
}

/** The day of an entry in a form. Another one counts once it is confirmed. */
export function EntryDate({ date, onChange, children }: EntryDateProps) {
  const [open, setOpen] = useState(false);
  return (
    <>
      {children(entryDateLabel(date), () => setOpen(true))}
      <CalendarDateSheet
        visible={open}
        value={date}
        firstDay={FIRST_DAY}
        onConfirm={onChange}
        onRequestClose={() => setOpen(false)}
      />
    </>
  );
}

/** In the user's calendar and language. */
function entryDateLabel(date: string): string {
  const day = dayOfDateKey(date);
  return t('native.n3a4fd55aee5a', {
    p0: formatDay(day, { weekday: 'long' }),
    p1: formatDay(day, { day: 'numeric' }),
    p2: formatDay(day, { month: 'long' }),
    p3: formatDay(day, { year: 'numeric' }),
  });
}
