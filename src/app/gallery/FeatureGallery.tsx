/*
 * Puts the building blocks of feature screens on one page, with a sheet that opens over it. The
 * open flag links the two: an Action in the card sets it, and the sheet's own onClose or its
 * closing Action clears it.
 */
import { useState } from 'react';
import { Action, Choices, SourceLink } from '#/design/feature/Action';
import { Card } from '#/design/feature/Card';
import { Copy } from '#/design/feature/Copy';
import { Field } from '#/design/feature/Field';
import { Sheet } from '#/design/feature/Sheet';
import { Sample } from './Sample';

/**
 * Turns 12 into { value: 12, label: '12 هفته' }. The initial week below is 12, so it matches an
 * item from the start.
 */
const weeks = [4, 8, 12, 16, 24, 52].map((value) => ({ value, label: `${value} هفته` }));
const title = 'راهنمای نمودار';
const english = 'Acute to chronic workload ratio';
/**
 * Long enough to wrap, and used three times: in the card, straight in the sheet, and in a card
 * within the sheet.
 */
const guide =
  'بار تمرین 7 روز اخیر را با میانگین 42 روز می‌سنجد. مقدار بین 0.8 و 1.3 نشان می‌دهد که فشار تمرین متعادل است.';

export function FeatureGallery() {
  const [open, setOpen] = useState(false);
  const [week, setWeek] = useState(12);
  // Shared by the single-line and the multiline field, so text typed in one appears in both.
  const [text, setText] = useState('');
  return (
    <>
      <Card>
        <Copy title>{title}</Copy>
        <Copy>{guide}</Copy>
        <Copy muted>{english}</Copy>
        <Choices items={weeks} value={week} onChange={setWeek} />
        <Field value={text} onChange={setText} placeholder="پرسش شما" />
        <Field multiline value={text} onChange={setText} placeholder="توضیح بیشتر" />
        <Action label="باز کردن" onPress={() => setOpen(true)} />
        <Action label="انتخاب‌شده" selected />
        <Action label="غیرفعال" disabled />
        <SourceLink title="World Health Organization" url="https://example.org" />
      </Card>
      <Sample title="Sheet">
        <Sheet visible={open} onClose={() => setOpen(false)} title="منابع">
          <Copy>{guide}</Copy>
          <Card>
            <Copy>{guide}</Copy>
          </Card>
          <Action label="بستن" onPress={() => setOpen(false)} />
        </Sheet>
      </Sample>
    </>
  );
}
