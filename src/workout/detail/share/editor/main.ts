import { t } from '#/locale/translate';
import { tellApp } from './share';
import { followMap } from './streets';
import { iconButton, make } from './ui/dom';
import { footer } from './ui/footer';
import { back, close } from './ui/leave';
import { preview } from './ui/preview';
import { thumbnails } from './ui/thumbnails';
import { openedTool, toolbar } from './ui/toolbar';

/** A canvas doesn't wait for its fonts. */
async function loadFonts(): Promise<void> {
  const faces = [...document.fonts].map((face) => face.load());
  await Promise.allSettled(faces);
}

function start(): void {
  const editor = make(
    'main',
    { live: () => ({ 'data-tool': openedTool() }) },
    make(
      'header',
      {},
      make('h1', {}, t('workoutShare.title')),
      iconButton('close', 'uiRepairs.close', close),
    ),
    preview(),
    make('div', { class: 'side' }, thumbnails(), ...toolbar(), footer()),
  );
  document.getElementById('root')?.append(editor);
  followMap();
  window.addEventListener('xelto-share-back', back);
  window.addEventListener('keydown', (event) => {
    // An open dialog closes by itself.
    if (event.key === 'Escape' && !document.querySelector('dialog')) back();
  });
}

// The way out is the page's to offer: one that can't begin must not stay.
loadFonts()
  .then(start)
  .catch(() => tellApp({ type: 'close' }));
