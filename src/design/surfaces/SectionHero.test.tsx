/*
 * Checks the arithmetic behind a section's artwork: where the hero's content starts, how a picture
 * covers its band, and which colours make the fade.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { XeltoThemeProvider } from '../theme/provider';
import { coverBand, fadeColors } from './SectionArtwork';
import { SectionHero } from './SectionHero';

test('content starts where its section lets it reach into the artwork', () => {
  const top = (section: 'charts' | 'annual-plan' | 'ai-assistant', size?: 'regular') => {
    render(
      <XeltoThemeProvider theme="dark">
        <SectionHero section={section} size={size} />
      </XeltoThemeProvider>,
    );
    // Taken before cleanup, which empties the page so that the second ai-assistant hero is the
    // only one with its id; the detached element keeps its inline style.
    const hero = screen.getByTestId(`section-hero-${section}`);
    cleanup();
    return hero.style.paddingTop;
  };
  // Height less overlap: 200 - 48, 96 - 40 and 128 - 48; an explicit size overrides the section's
  // usual one.
  expect([
    top('charts'),
    top('annual-plan'),
    top('ai-assistant'),
    top('ai-assistant', 'regular'),
  ]).toEqual(['152px', '56px', '80px', '152px']);
});

test('a picture covers its band, and its anchor chooses the part that is seen', () => {
  const picture = { width: 800, height: 400 };
  expect(coverBand({ width: 400, height: 100 }, picture, 0.45)).toEqual({
    width: 400,
    height: 200,
    left: 0,
    top: -45,
  });
  // Before the band is laid out only its height is known.
  expect(coverBand({ width: 0, height: 200 }, picture, 0)).toMatchObject({
    width: 400,
    height: 200,
  });
});

test('artwork fades into a plain colour only', () => {
  const fade = { cover: [0.12, 0, 1], stops: [0, 0.4, 1] };
  // 0.12 of 255 rounds to 31, which is 1f.
  expect(fadeColors('#2B2B2B', fade)?.colors).toEqual(['#2B2B2B1f', '#2B2B2B00', '#2B2B2Bff']);
  expect(fadeColors('transparent', fade)).toBeUndefined();
});
