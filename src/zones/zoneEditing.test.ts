import { beforeAll, describe, expect, test } from 'vitest';
import type { AthleteZones } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { readZones } from '#/workout-model/zones/athleteZones';
import {
  emptyThresholdForm,
  isNumberInput,
  isTimeInput,
} from '#/workout-model/zones/thresholdForm';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';
import { calculationBody } from './calculation';
import { customZoneBounds } from './customBounds';
import { type CustomZoneEntry, customZonesBody, validateCustomZone } from './customZones';
import { editableZones } from './editableZones';
import { zoneRows } from './zoneRows';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const record: AthleteZones = {
  types: [
    { type: '2', methods: [{ id: '12', name: 'Ric Stern' }] },
    { type: 1, methods: [{ id: 5 }] },
    { type: 2, methods: [{ id: 21, name: 'Andy Coggan (7)' }] },
  ],
  zones: {
    ftp: '250',
    lt_hr: 170,
    power_zones: { method_id: '12', zones: [{ minimum: 0, maximum: 137 }] },
    speed_zones: { threshold: 4, range_percent: [{ minimum: 0, maximum: 80 }] },
  },
};

const editable = (kind: ZoneKind, data: AthleteZones, method: number | null = null) =>
  editableZones(kind, readZones({ data }) ?? {}, method);

describe('the editor starts from', () => {
  test('the kind’s methods, zones and thresholds', () => {
    const power = editable('power', record);
    expect(power.methods.map(({ id }) => id)).toEqual([12, 21]);
    expect(power).toMatchObject({ methodId: 12, ftp: 250, savedPace: '' });
    expect(power.form).toEqual({ ...emptyThresholdForm, ftp: '250', lt_hr: '170' });
    expect(editable('power', record, 21).methodId).toBe(21);
  });
  test('the threshold pace, where only a speed was saved', () => {
    const speed = editable('speed', record);
    expect(speed).toMatchObject({ savedPace: '4:10', methodId: null, zones: [{ maximum: 3.2 }] });
    expect(speed.form.pace).toBe('4:10');
  });
  test('nothing', () => {
    expect(editable('heart_rate', {})).toMatchObject({ methods: [], zones: [], ftp: 0 });
  });
  test('what is a record in lists with holes, or in no lists at all', () => {
    const holed = { types: [null, ...(record.types ?? [])], zones: { power_zones: { zones: {} } } };
    const power = editable('power', holed as AthleteZones);
    expect(power).toMatchObject({ methods: [{ id: 12 }, { id: 21 }], zones: [] });
  });
});

test('a field takes digits and one point, or a time', () => {
  expect(['', '.', '12.5', '12,5', '1.2.3', '12a', '-1'].map(isNumberInput)).toEqual([
    ...[true, true, true, true],
    ...[false, false, false],
  ]);
  expect(['5:15', '5.15'].map(isTimeInput)).toEqual([true, false]);
});

describe('a calculation', () => {
  const races = { id: 32, calculation_type_id: 7 };
  const plain = { id: 21, calculation_type_id: 2 };
  const ask = (kind: ZoneKind, method: typeof plain | undefined, typed: object) =>
    calculationBody(kind, method, { ...emptyThresholdForm, ...typed });

  test.each([
    ['power', undefined, {}, 'trainingEditor.methodRequired'],
    ['power', plain, { ftp: '.' }, 'powerEditor.invalidFtp'],
    ['heart_rate', plain, { lt_hr: '0' }, 'trainingEditor.lthrRequired'],
    ['heart_rate', plain, { lt_hr: '1,700' }, 'trainingEditor.lthrRequired'],
    ['heart_rate', plain, { lt_hr: '180', max_hr: '150' }, 'trainingEditor.lthrAboveMax'],
    ['speed', plain, { pace: '0:00' }, 'trainingEditor.paceRequired'],
    ['speed', races, { pace: '5:15' }, 'trainingEditor.raceRequired'],
  ] as const)('of %s by %j from %j asks for more', (kind, method, typed, error) => {
    expect(ask(kind, method, typed)).toEqual({ error: `athleteSettings.${error}` });
  });

  test('is not sent with a threshold that is no number', () => {
    expect(ask('heart_rate', plain, { lt_hr: '170', max_hr: '.' })).toEqual({
      error: 'workoutBuilder.intensityInputs.numberRequired',
    });
  });

  test('sends the thresholds that were filled in', () => {
    const typed = { lt_hr: '170,5', rest_hr: '48', ftp: '250' };
    expect(ask('heart_rate', plain, typed)).toEqual({
      body: { zone_type: 'heart_rate', calculation_method: 21, lt_hr: 170.5, rest_hr: 48 },
    });
  });
});

describe('zones of one’s own', () => {
  const tempo: CustomZoneEntry = { label: 'Tempo', minimum: '76', maximum: '90', mode: 'percent' };
  const ask = (kind: ZoneKind, typed: object, ...entries: CustomZoneEntry[]) =>
    customZonesBody(kind, { ...emptyThresholdForm, ...typed }, entries);

  test.each([
    ['250', 190, 225],
    ['300', 228, 270],
  ])('follow an FTP of %s until they are saved', (ftp, minimum, maximum) => {
    expect(ask('power', { ftp }, tempo)).toEqual({
      body: { zone_type: 'power', ftp: Number(ftp), zones: [{ label: 'Tempo', minimum, maximum }] },
    });
  });

  test('are speeds in metres per second where the pace is the threshold', () => {
    const easy: CustomZoneEntry = { label: 'E', minimum: '2.5', maximum: '3.1', mode: 'percent' };
    expect(ask('speed', { pace: '5:15' }, easy)).toEqual({
      body: {
        zone_type: 'speed',
        pace_seconds_per_km: 315,
        zones: [{ label: 'E', minimum: 2.5, maximum: 3.1 }],
      },
    });
  });

  test.each([
    ['power', {}, [tempo], 'powerEditor.invalidFtp'],
    ['power', { ftp: '250' }, [], 'trainingEditor.addFirst'],
    ['power', { ftp: '250.5' }, [tempo], 'trainingEditor.customInputReview'],
  ] as const)('of %s with %j are refused', (kind, typed, entries, error) => {
    expect(ask(kind, typed, ...entries)).toEqual({ error: `athleteSettings.${error}` });
  });

  test.each([
    [' ', '0', '10', 'nameRequired'],
    ['Z', '0', '', 'boundsRequired'],
    ['Z', '10', '10', 'badBounds'],
    ['Z', '.', '10', 'badBounds'],
    ['Z', '0', '150.5', null],
  ])('named %j from %j to %j: %s', (name, minimum, maximum, fault) => {
    expect(validateCustomZone(name, minimum, maximum)).toBe(fault);
  });
});

describe('a row of the list', () => {
  const bare = (text: string | undefined) => text?.replace(/[\u2066\u2069]/g, '');
  const rowsOf = (kind: ZoneKind, ...bounds: [number, number][]) =>
    zoneRows(kind, {
      zones: bounds.map(([minimum, maximum]) => ({ label: 'Zone 2: 56-75%', minimum, maximum })),
      ftp: 250,
      inPercent: false,
    });

  test('says where an open power zone begins', () => {
    const rows = rowsOf('power', [301, 375], [376, 5000]);
    expect(rows[0]).toMatchObject({ range: '301 to 375 W', hint: '120 to 150%', open: false });
    expect(rows[1]).toMatchObject({ range: '376 W and above', hint: 'Above 150%', open: true });
    expect(rows[1]?.fill).toBe(100);
  });

  test.each([
    ['heart_rate', [120, 140], '120 – 140 bpm'],
    ['speed', [0, 2.7], '6:10 min/km and slower'],
    ['speed', [2.7, 3], '6:10 – 5:33 min/km'],
  ] as const)('of %s with %j reads %s', (kind, [from, to], range) => {
    expect(bare(rowsOf(kind, [from, to])[0]?.range)).toBe(range);
  });

  test('counts by place, from green to red', () => {
    const rows = rowsOf('heart_rate', [0, 1], [1, 2], [2, 3], [3, 4], [4, 5]);
    expect(rows.map(({ name }) => name)).toContain('Zone 5');
    expect(rows.map(({ color }) => color.match(/\d+/)?.[0])).toEqual([
      '100',
      '76',
      '52',
      '28',
      '4',
    ]);
  });

  test('of a threshold that nobody knows is in percent', () => {
    const zones = [
      { minimum: 56, maximum: 75 },
      { minimum: 80, maximum: 2000 },
    ];
    const shown = [
      { range: '56 to 75%', hint: null },
      { range: 'Above 79%', open: true },
    ];
    for (const kind of ['power', 'speed'] as const)
      expect(zoneRows(kind, { zones, ftp: 0, inPercent: true })).toMatchObject(shown);
  });

  test('without bounds has no figures', () => {
    const zones = [{ label: 'Sweet spot' }];
    expect(zoneRows('speed', { zones, ftp: 0, inPercent: false })).toMatchObject([
      { name: 'Sweet spot', range: '—', fill: 0, hint: null },
    ]);
  });
});

test.each([
  ['0', '137', 'absolute', '', 0, 137],
  ['۱۰۰', '٢٠٠', 'absolute', '', 100, 200],
  ['55', '75.6', 'percent', '250', 137, 189],
  ['100', '129٫2', 'percent', '250', 250, 323],
] as const)('%s to %s, %s of %j, is %s to %s', (from, to, mode, threshold, minimum, maximum) => {
  expect(customZoneBounds(from, to, mode, threshold)).toEqual({ minimum, maximum });
});

test.each([
  ['0', '137.5', 'absolute', ''],
  ['150', '150', 'absolute', ''],
  ['-5', '10', 'absolute', ''],
  ['', '10', 'absolute', ''],
  ['10', '10.2', 'percent', '250'],
  ['55', '75', 'percent', '250.5'],
  ['55', '75', 'percent', ''],
] as const)('%j to %j, %s of %j, is no zone', (minimum, maximum, mode, threshold) => {
  expect(customZoneBounds(minimum, maximum, mode, threshold)).toBeNull();
});
