import { act, render, screen } from '@testing-library/react';
import { StyleSheet, type TextProps } from 'react-native';
import { expect, test, vi } from 'vitest';
import { CAPSULE_HEIGHT } from './barRoom';
import { bottomNavigationColors } from './bottomNavigationColors';
import { TabButton } from './TabButton';

/** The line's height on a phone that is set to the largest text, three times the usual. */
const largest = ({ style, maxFontSizeMultiplier }: TextProps) => {
  const { height, lineHeight = 0 } = StyleSheet.flatten(style) ?? {};
  const line = lineHeight * Math.min(3, maxFontSizeMultiplier || 3);
  return { line, room: typeof height === 'number' ? height : line };
};

vi.mock('#/design/text/DataText', () => ({
  DataText: (props: TextProps) => <output>{JSON.stringify(largest(props))}</output>,
}));

test('large text leaves the label whole, and inside the bar', async () => {
  const colors = bottomNavigationColors(true);
  await act(async () => {
    render(<TabButton label="Home" icon="ion/home-outline" colors={colors} onPress={vi.fn()} />);
  });
  const { line, room } = JSON.parse(screen.getByRole('status').textContent ?? '');
  expect(line).toBeLessThanOrEqual(room);
  const [border, padding, glyph, below] = [2, 6, 28, 8];
  expect(border + padding + glyph + line + below).toBeLessThanOrEqual(CAPSULE_HEIGHT);
});
