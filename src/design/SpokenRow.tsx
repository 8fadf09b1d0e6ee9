import type { ComponentProps } from 'react';
import { Platform, type ViewProps } from 'react-native';
import { MISSING } from '#/locale/digits';
import { Row } from './Row';

type Figure = readonly [name: string, value: string | number | null | undefined];

/** "Heart rate: minimum 101, average 150, maximum 187 bpm", without the figures that are missing. */
export function rowText(name: string, figures: readonly Figure[], unit = ''): string {
  const said = figures
    .filter(([, value]) => value != null && value !== '' && value !== MISSING)
    .map((figure) => figure.join(' ').trim());
  return said.length > 0 ? `${name}: ${said.join(', ')} ${unit}`.trim() : name;
}

/** Spread onto a view whose content is said as one text. */
export const spokenAs = (says: string): ViewProps => ({
  accessible: true,
  accessibilityLabel: says,
  // Browsers read the label of nothing that has no role.
  accessibilityRole: Platform.OS === 'web' ? 'image' : undefined,
});

interface SpokenRowProps extends ComponentProps<typeof Row> {
  /** Left out where the row has something to press or to type into. */
  says: string | undefined;
}

/** A row of a table or a zone: one thing for screen readers, with the names of its figures. */
export const SpokenRow = ({ says, ...row }: SpokenRowProps) => (
  <Row {...row} {...(says !== undefined && spokenAs(says))} />
);
