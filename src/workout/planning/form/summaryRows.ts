import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { ComparisonRow } from '../../detail/summary/kit/ComparisonTable';
import type { WorkoutMetric } from '../../detail/summary/kit/metricIcons';
import type { StatsRow } from '../../detail/summary/kit/StatsTable';
import type { FigureName, Figures } from './figures';

interface Row {
  metric: WorkoutMetric;
  name: () => string;
  unit?: string;
  planned: FigureName;
  done: FigureName;
  keyboardType?: ComparisonRow['keyboardType'];
  isDuration?: boolean;
}

const comparisons: readonly Row[] = [
  {
    metric: 'time',
    name: () => t('native.n9699c34220a4'),
    planned: 'timePlanned',
    done: 'time',
    isDuration: true,
  },
  {
    metric: 'distance',
    name: () => t('native.n53e4b74e582d'),
    unit: 'km',
    planned: 'distancePlanned',
    done: 'distance',
    keyboardType: 'decimal-pad',
  },
  { metric: 'load', name: () => 'TSS', planned: 'tssPlanned', done: 'tss' },
  {
    metric: 'intensity',
    name: () => 'IF',
    planned: 'IFPlanned',
    done: 'IF',
    keyboardType: 'decimal-pad',
  },
  {
    metric: 'calories',
    name: () => t('native.nf266486560d8'),
    planned: 'caloryPlanned',
    done: 'calory',
  },
];

interface Sensor {
  unit: string;
  caption: TextKey;
  min?: FigureName;
  avg: FigureName;
  max: FigureName;
}

const sensors: readonly Sensor[] = [
  { unit: 'bpm', caption: 'native.na85ad6426b58', min: 'HrMin', avg: 'HrAvg', max: 'HrMax' },
  { unit: 'W', caption: 'native.n191408bbdf45', avg: 'powerAvg', max: 'powerMax' },
  { unit: 'rpm', caption: 'native.nc825d7aadabe', avg: 'cadAvg', max: 'cadMax' },
  { unit: 'km/h', caption: 'native.n0a1352219dd5', avg: 'speedAvg', max: 'speedMax' },
];

const labelOf = ({ name, unit }: Pick<Row, 'name' | 'unit'>): string =>
  name() + (unit ? ` (${unit})` : '');

/** How a figure is called in the tables. */
export function figureLabel(name: FigureName): string {
  const row = comparisons.find(({ planned, done }) => planned === name || done === name);
  const sensor = sensors.find(({ min, avg, max }) => [min, avg, max].includes(name));
  if (row) return labelOf(row);
  return sensor ? t(sensor.caption) : '';
}

interface Typing {
  onType: (name: FigureName, text: string) => void;
  /** The cell of a duration is left. */
  onLeave: (name: FigureName) => void;
}

/** The plan and what was done, each in a cell to write in. */
export const planRows = (figures: Figures, { onType, onLeave }: Typing): ComparisonRow[] =>
  comparisons.map(({ planned, done, keyboardType, isDuration, ...row }) => ({
    label: labelOf(row),
    metric: row.metric,
    keyboardType,
    planned: figures[planned].text,
    done: figures[done].text,
    onChangePlanned: (text) => onType(planned, text),
    onChangeDone: (text) => onType(done, text),
    ...(isDuration && {
      // Colons are not on every keyboard for numbers.
      keyboardType: 'default',
      placeholder: '00:00:00',
      onBlurPlanned: () => onLeave(planned),
      onBlurDone: () => onLeave(done),
    }),
  }));

export const sensorRows = (figures: Figures, onType: Typing['onType']): StatsRow[] =>
  sensors.map(({ unit, caption, min, avg, max }) => ({
    label: unit,
    caption: t(caption),
    keyboardType: unit === 'km/h' ? 'decimal-pad' : 'numeric',
    ...(min && { min: figures[min].text, onChangeMin: (text: string) => onType(min, text) }),
    avg: figures[avg].text,
    onChangeAvg: (text) => onType(avg, text),
    max: figures[max].text,
    onChangeMax: (text) => onType(max, text),
  }));
