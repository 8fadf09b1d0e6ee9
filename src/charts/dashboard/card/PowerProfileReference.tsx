import { useState } from 'react';
import { POWER_ARTICLE_URL } from '#/backend/config';
import type { PowerProfileGroup } from '#/charts/render/data/powerProfile';
import { type PowerInterval, powerProfileRanges } from '#/charts/render/data/powerProfileRanges';
import { intervalLabel, POWER_PROFILE_INTERVALS } from '#/charts/render/power/classes';
import { Choices, SourceLink } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { t } from '#/locale/translate';

interface PowerProfileReferenceProps {
  groups: readonly PowerProfileGroup[];
  /** The duration that the chart shows. */
  selectedDuration?: PowerInterval;
}

const twoDecimals = (value: number): string => value.toFixed(2);

/** The classes of riders by what they weigh and push, for one duration at a time. */
export function PowerProfileReference({
  groups,
  selectedDuration = 'power5sec',
}: PowerProfileReferenceProps) {
  const [duration, setDuration] = useState(selectedDuration);
  const sex = groups.find(({ intervalKey }) => intervalKey === duration)?.referenceSex;
  const unit = ['W/kg', sex && t(`charts.runningProfile.sex.${sex}`)].filter(Boolean).join(' ');
  const classes = sex ? powerProfileRanges[sex][duration] : [];
  return (
    <>
      <Choices
        items={POWER_PROFILE_INTERVALS.map((value) => ({ value, label: intervalLabel(value) }))}
        value={duration}
        onChange={setDuration}
      />
      <Copy>{[t('parity.powerReference'), unit].join(' · ')}</Copy>
      {classes.map(({ category, min, max }) => (
        <Copy key={category}>
          {[t(`parity.powerClasses.${category}`), [min, max].map(twoDecimals).join('–')].join(': ')}
        </Copy>
      ))}
      {!sex && <Copy muted>{t('parity.referenceMissing')}</Copy>}
      <Copy muted>{t('performance.cogganReference')}</Copy>
      <SourceLink title="Power Profiling" url={POWER_ARTICLE_URL} />
    </>
  );
}
