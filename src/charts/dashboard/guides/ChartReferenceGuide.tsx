import { type ReactNode, useState } from 'react';
import type { ChartSetting } from '#/backend/types';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import { chartReferenceKey } from '#/charts/render/reference/chartReference';
import { TSB_RACE_RANGE, TSB_ZONES } from '#/charts/render/reference/formBands';
import { CHART_SOURCES, REFERENCE_SOURCES } from '#/charts/render/reference/sources';
import { Action, SourceLink } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { t } from '#/locale/translate';

interface ChartReferenceGuideProps {
  /** Of a chart or an insight. */
  type: string;
  setting?: ChartSetting | null;
  /** A small button with an icon in place of the one with words. */
  compact?: boolean;
  /** What else the sheet explains. */
  children?: ReactNode;
}

/** Opens an example that gives a chart's numbers their scale, with the works it comes from. */
export function ChartReferenceGuide({
  type,
  setting,
  compact = false,
  children,
}: ChartReferenceGuideProps) {
  const [open, setOpen] = useState(false);
  const key = chartReferenceKey(type, setting);
  const label = t('chartReference.title');
  const show = () => setOpen(true);
  return (
    <>
      {compact ? (
        <ChartIconButton
          outside
          name="ion/information-circle-outline"
          label={label}
          onPress={show}
        />
      ) : (
        <Action label={label} onPress={show} />
      )}
      <Sheet visible={open} title={label} onClose={() => setOpen(false)}>
        <Copy>{t(`chartReference.examples.${key}`)}</Copy>
        {children}
        {key === 'pmc' && <FormBands />}
        {REFERENCE_SOURCES[key]?.map((source) => (
          <SourceLink key={source} {...CHART_SOURCES[source]} />
        ))}
      </Sheet>
    </>
  );
}

const FormBands = () => (
  <>
    {[...TSB_ZONES, TSB_RACE_RANGE].map((band) => (
      <Copy key={band.key}>{[band.range, t(`chartReference.tsb.${band.key}`)].join(' · ')}</Copy>
    ))}
    <Copy muted>{t('chartReference.tsb.context')}</Copy>
  </>
);
