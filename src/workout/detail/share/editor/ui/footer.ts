import { t } from '#/locale/translate';
import { BACKGROUNDS, choices, choose, follow, markSaved } from '../choices';
import { makeCanvas } from '../draw/canvas';
import { HEIGHT, WIDTH } from '../draw/scene';
import { tellApp } from '../share';
import { drawStory } from '../story';
import { streetsAround } from '../streets';
import { radios } from './controls';
import { make } from './dom';
import { openTool } from './toolbar';

/** More than some four megabytes would hold the phone up on the way to the app. */
const LONGEST_PICTURE = 5_500_000;

/** The story as a PNG: one with a busy photo may have to be smaller. */
function encodeStory(): string {
  for (let width = WIDTH; ; width = Math.round(width * 0.8)) {
    const [canvas, pen] = makeCanvas(width, Math.round((width * HEIGHT) / WIDTH));
    drawStory(pen, width, choices, streetsAround());
    const data = canvas.toDataURL('image/png');
    // A phone without memory for it gives an empty one.
    if (data.length < 100) throw new Error('The picture is empty');
    if (data.length < LONGEST_PICTURE) return data;
  }
}

const actions = {
  design: 'workoutShare.saveShare',
  transparent: 'workoutShare.downloadTransparent',
  photo: 'workoutShare.downloadWithPhoto',
} as const;

export function footer(): HTMLElement {
  let busy = false;
  const failure = make('p', { role: 'alert' });
  const button = make('button', { class: 'share' });
  const setBusy = (now: boolean) => {
    busy = now;
    button.disabled = now;
    button.ariaBusy = String(now);
  };
  button.onclick = () => {
    if (busy) return;
    setBusy(true);
    failure.textContent = '';
    // The button shows that it works before the drawing holds the page up.
    setTimeout(() => {
      try {
        tellApp({ type: 'png', data: encodeStory() });
      } catch {
        setBusy(false);
        failure.textContent = t('workoutShareAndroid.exportError');
      }
    }, 50);
  };
  window.addEventListener('xelto-export-done', (event) => {
    setBusy(false);
    // The app has told the user of a failure.
    if (!(event as CustomEvent<{ error?: boolean }>).detail.error) markSaved();
  });
  follow(() => {
    button.textContent = t(actions[choices.background]);
  });
  const labels = {
    design: 'workoutShare.selectedDesign',
    transparent: 'workoutShare.transparentDesign',
    photo: 'workoutShare.photoDesign',
  } as const;
  return make(
    'footer',
    {},
    radios({
      legend: t('workoutShare.exportFormat'),
      clear: true,
      kind: 'segments',
      values: BACKGROUNDS,
      selected: () => choices.background,
      choose: (background) => {
        // The choice is made once there is a photo.
        if (background === 'photo' && !choices.photo) openTool('background');
        else choose({ background });
      },
      show: (background) => [t(labels[background])],
    }),
    failure,
    button,
  );
}
