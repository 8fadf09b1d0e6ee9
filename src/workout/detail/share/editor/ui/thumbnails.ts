import { t } from '#/locale/translate';
import { choices, choose, follow } from '../choices';
import { TEMPLATES } from '../designs';
import { drawStory } from '../story';
import { streetsAround } from '../streets';
import { radios } from './controls';
import { makeStoryCanvas } from './storyCanvas';

const WIDTH = 180;
/** Whoever moves a slider sees the preview follow; the designs come after it. */
const REST_MS = 120;

/** The designs, each with the workout in it. They are drawn one by one, so that presses get between. */
export function thumbnails(): HTMLElement {
  const pictures = TEMPLATES.map((template) => {
    const picture = makeStoryCanvas(WIDTH);
    picture.layOn(template);
    picture.canvas.ariaBusy = 'true';
    return { template, ...picture };
  });
  let next: ReturnType<typeof setTimeout> | undefined;
  const drawFrom = (at: number) => {
    const picture = pictures[at];
    if (!picture) return;
    drawStory(picture.pen, WIDTH, choices, streetsAround(), picture.template);
    picture.canvas.ariaBusy = null;
    next = setTimeout(drawFrom, 0, at + 1);
  };
  follow(() => {
    clearTimeout(next);
    next = setTimeout(drawFrom, REST_MS, 0);
  });
  return radios({
    legend: t('workoutShare.template'),
    clear: true,
    kind: 'designs',
    values: TEMPLATES,
    selected: () => choices.template,
    choose: (template) => choose({ template }),
    show: (template) => [
      ...pictures.flatMap((picture) => (picture.template === template ? [picture.canvas] : [])),
      t(`workoutShare.templates.${template}`),
    ],
  });
}
