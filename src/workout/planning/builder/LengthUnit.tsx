import type { StructureStep } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { t } from '#/locale/translate';

/** What a step is given that never had a length in this unit. */
export const FIRST_LENGTHS = { second: 600, meter: 1000 };

type LengthUnitName = keyof typeof FIRST_LENGTHS;

/** What isn't a distance is a time. */
export const unitOf = (step: StructureStep): LengthUnitName =>
  step.length?.unit === 'meter' ? 'meter' : 'second';

interface LengthUnitProps {
  value: LengthUnitName;
  onChange: (unit: LengthUnitName) => void;
  disabled?: boolean;
}

/** Time or distance. */
export const LengthUnit = ({ value, onChange, disabled }: LengthUnitProps) => (
  <DSSegmented
    appearance="pill"
    size="sm"
    tone="soft"
    options={[
      { value: 'second', label: t('native.n9699c34220a4'), disabled },
      { value: 'meter', label: t('native.n53e4b74e582d'), disabled },
    ]}
    value={value}
    onChange={onChange}
  />
);
