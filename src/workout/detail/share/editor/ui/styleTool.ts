/*
 * Builds the panel for the accent colour and the route style, with a note on the state of the map.
 * The radios read and write the shared choices, and the note follows them, offering a retry button
 * after the map has failed. Without a route the styles are disabled and the note says so.
 */
import { t } from '#/locale/translate';
import { choices, choose, follow, ROUTE_STYLES, route } from '../choices';
import { accents } from '../story';
import { hasMapFailed, loadMapAgain } from '../streets';
import { radios } from './controls';
import { make } from './dom';

function mapNote(): HTMLElement {
  const note = make('p', { class: 'hint', role: 'status' });
  follow(() => {
    if (hasMapFailed()) {
      const retry = make(
        'button',
        { class: 'small', onclick: loadMapAgain },
        t('workoutShare.retry'),
      );
      // The button goes in beside the text here; setting textContent in the other branch removes
      // it again.
      note.replaceChildren(t('workoutShare.mapError'), retry);
    } else note.textContent = t(route ? 'workoutShare.mapHint' : 'workoutShare.noRoute');
  });
  return note;
}

export const styleTool = (): Node[] => [
  radios({
    legend: t('workoutShare.accent'),
    kind: 'accents',
    values: Object.keys(accents) as (keyof typeof accents)[],
    selected: () => choices.accent,
    choose: (accent) => choose({ accent }),
    show: (accent) => [
      make('i', { style: `background:${accents[accent][0]}` }),
      t(`workoutShare.colors.${accent}`),
    ],
  }),
  radios({
    legend: t('workoutShare.routeStyle'),
    kind: 'segments',
    values: ROUTE_STYLES,
    selected: () => choices.route,
    choose: (style) => choose({ route: style }),
    show: (style) => [t(`workoutShare.route.${style}`)],
    isDisabled: () => !route,
  }),
  mapNote(),
];
