/*
 * Builds the panel that sets which details and figures of the workout the picture shows, and which
 * figure is the primary one. The controls read the shared choices and write back through choose;
 * rows and the select bring themselves up to date in follow callbacks. A figure can be made
 * primary only while it is shown: showFigure clears the primary one when it is switched off, and
 * the buttons and options offer shown figures alone.
 */
import { t } from '#/locale/translate';
import { choices, choose, figures, follow, route } from '../choices';
import { FIGURE_KEYS, type FigureKey } from '../figures';
import { share } from '../share';
import { toggle } from './controls';
import { make } from './dom';

const isShown = (key: FigureKey): boolean => choices.figures.includes(key);

function showFigure(key: FigureKey, on: boolean): void {
  // Taking the key out first means it can't be listed twice. With [a, b], switching a on gives [b,
  // a], so a figure switched on goes last.
  const others = choices.figures.filter((other) => other !== key);
  // A hidden figure can't stay primary. Figures and hero go into one choose call, so no follower
  // sees a hero that is no longer shown.
  const hero = !on && choices.hero === key ? null : choices.hero;
  choose({ figures: on ? [...others, key] : others, hero });
}

function figureRow(key: FigureKey): HTMLElement {
  // A key the workout has no figure for still gets its row, with a dash for the value and a
  // disabled toggle.
  const figure = figures.find((known) => known.key === key);
  const label = t(`workoutShare.metrics.${key}`);
  const tick = toggle({
    label,
    isOn: () => isShown(key),
    set: (on) => showFigure(key, on),
    isDisabled: () => !figure,
  });
  const value = make('bdi', {}, figure ? `${figure.value} ${figure.unit}` : '—');
  const primary = make('button', { class: 'small', onclick: () => choose({ hero: key }) });
  follow(() => {
    const chosen = choices.hero === key;
    const text = t(chosen ? 'workoutShare.primarySelected' : 'workoutShare.makePrimary');
    primary.textContent = text;
    primary.ariaLabel = `${text}: ${label}`;
    primary.ariaPressed = String(chosen);
    primary.disabled = !isShown(key);
  });
  return make('div', { class: 'figure' }, tick, value, primary);
}

/** The primary item can be chosen here as well, and here alone be none. */
function heroChoice(): HTMLElement {
  const select = make('select');
  // The option for no primary figure has an empty value, which is falsy and so becomes null.
  select.onchange = () => choose({ hero: (select.value as FigureKey) || null });
  follow(() => {
    const shown = figures.filter(({ key }) => isShown(key));
    select.replaceChildren(
      make('option', { value: '' }, t('workoutShare.noHero')),
      ...shown.map(({ key, label }) => make('option', { value: key }, label)),
    );
    // Replacing the options loses the selection, so it is set again once the new options are
    // there.
    select.value = choices.hero ?? '';
  });
  return make('label', { class: 'field' }, t('workoutShare.hero'), select);
}

const details = () => [
  toggle({
    label: t('workoutShare.showTitle'),
    isOn: () => choices.title,
    set: (title) => choose({ title }),
  }),
  toggle({
    label: t('workoutShare.showDate'),
    isOn: () => choices.date,
    set: (date) => choose({ date }),
  }),
  toggle({
    label: t('workoutShare.showMap'),
    isOn: () => choices.route !== 'none',
    // Switching the map off forgets the route style: it comes back as 'line', whatever was chosen
    // before.
    set: (on) => choose({ route: on ? 'line' : 'none' }),
    isDisabled: () => !route,
  }),
  ...(share.records.length > 0
    ? [
        toggle({
          label: t('annualRecords.title'),
          isOn: () => choices.records,
          set: (records) => choose({ records }),
        }),
      ]
    : []),
];

/** The records by metric, each with what it was before. */
const recordList = () =>
  share.records.flatMap(({ title, rows }) =>
    rows.map(({ duration, record, previous, improvement }) =>
      make(
        'li',
        {},
        make('span', {}, `${title} · ${duration}`),
        make('bdi', {}, record),
        make('small', {}, `${t('annualRecords.previousShort')}: `, make('bdi', {}, previous)),
        make('bdi', {}, improvement),
      ),
    ),
  );

export const dataTool = (): Node[] => [
  make('div', { class: 'details' }, ...details()),
  make('h3', {}, t('workoutShare.metricsHint')),
  make('p', { class: 'hint' }, t('workoutShare.compactMetricHint')),
  ...FIGURE_KEYS.map(figureRow),
  heroChoice(),
  ...(share.records.length > 0
    ? [make('h3', {}, t('annualRecords.title')), make('ul', {}, ...recordList())]
    : []),
];
