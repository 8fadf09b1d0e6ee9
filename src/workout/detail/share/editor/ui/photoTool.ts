/*
 * Builds the panel that adds, frames and removes the background photo. A picture comes either from
 * the app, as a data URL in an 'xelto-photo' event, or from the hidden camera field as a File;
 * both go through take, which reports progress in the status line. One follow callback then
 * switches between the empty state and the framing controls. Building the panel adds a listener to
 * the window, so it should be built once for a page.
 */
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { choices, choose, follow, type Photo } from '../choices';
import { changePhoto, FRAMING, PHOTO_TYPES, takePhoto } from '../photo';
import { tellApp } from '../share';
import { photoRoom } from '../story';
import { slider } from './controls';
import { icon, make } from './dom';

/** A room of less than a point is none. */
const hasRoom = (side: 0 | 1): boolean => !!choices.photo && photoRoom(choices.photo)[side] >= 1;

type Framing = Exclude<keyof Photo, 'picture'>;

/**
 * The room argument names the side, 0 for x and 1 for y, along which the photo must have space to
 * move. Opacity and zoom pass none and so stay enabled.
 */
const framing = (name: Framing, label: TextKey, from: number, to: number, room?: 0 | 1) =>
  slider({
    label: t(label),
    from,
    to,
    value: () => choices.photo?.[name] ?? 0,
    set: (value) => changePhoto({ [name]: value }),
    isDisabled: () => room !== undefined && !hasRoom(room),
  });

export function photoTool(): Node[] {
  const state = make('p', { role: 'status' });
  // The status line is emptied on success and keeps the error text on failure, until the next
  // picture is taken.
  const take = (source: string | File) => {
    state.textContent = t('workoutShare.photoLoading');
    takePhoto(source).then(
      () => {
        state.textContent = '';
      },
      () => {
        state.textContent = t('workoutShare.error');
      },
    );
  };
  window.addEventListener('xelto-photo', (event) => {
    take((event as CustomEvent<{ dataUrl: string }>).detail.dataUrl);
  });
  // The app's picker has no camera: the phone offers its own for such a field.
  const camera = make('input', {
    type: 'file',
    accept: PHOTO_TYPES.join(),
    capture: 'environment',
  });
  // The field is out of sight but still opens through camera.click() on the visible button.
  camera.hidden = true;
  camera.onchange = () => {
    if (camera.files?.[0]) take(camera.files[0]);
    // Without this, picking the same file again would raise no change event.
    camera.value = '';
  };

  const gallery = make('button', { onclick: () => tellApp({ type: 'photo' }) });
  const adding = make('p', { class: 'empty' }, t('workoutShare.photo'));
  const adjusting = make(
    'div',
    {},
    framing('opacity', 'workoutShare.opacity', 0.2, 1),
    framing('zoom', 'workoutShare.zoom', 1, 3),
    framing('x', 'workoutShare.positionX', -1, 1, 0),
    framing('y', 'workoutShare.positionY', -1, 1, 1),
  );
  const hint = make('p', { class: 'hint' }, t('workoutShare.zoomHint'));
  // Removing the photo also puts the background back to 'design' in the same call, so 'photo'
  // isn't left chosen without a picture.
  const ending = make(
    'div',
    { class: 'pair' },
    make('button', { onclick: () => changePhoto(FRAMING) }, t('workoutShare.resetPhoto')),
    make(
      'button',
      { class: 'danger', onclick: () => choose({ photo: null, background: 'design' }) },
      t('workoutShare.removePhoto'),
    ),
  );
  follow(() => {
    const none = !choices.photo;
    adding.hidden = !none;
    adjusting.hidden = ending.hidden = none;
    // The hint about zooming shows only while a photo lacks room on at least one side, which is
    // when a position slider is disabled.
    hint.hidden = none || (hasRoom(0) && hasRoom(1));
    gallery.replaceChildren(
      icon('image'),
      t(none ? 'workoutShare.gallery' : 'workoutShare.changePhoto'),
    );
  });
  return [
    adding,
    adjusting,
    hint,
    make(
      'div',
      { class: 'pair' },
      gallery,
      make(
        'button',
        { onclick: () => camera.click() },
        icon('camera'),
        t('workoutShare.takePhoto'),
      ),
    ),
    camera,
    ending,
    state,
  ];
}
