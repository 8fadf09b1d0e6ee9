import { render, screen } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { WorkoutBar } from './WorkoutBar';

vi.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0 }) }));

beforeAll(loadAllTexts);

test.each([
  ['fa', ['بازگشت', 'گزینه‌های تمرین', 'اجرای تمرین ساختاریافته']],
  ['en', ['Play structured workout', 'Workout options', 'Back']],
] as const)('is read from where reading begins: %s', (locale, names) => {
  setRuntimeLocale(locale);
  const press = () => {};
  render(<WorkoutBar onPlay={press} onMore={press} onClose={press} />);
  const read = screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'));
  expect(read).toEqual(names);
});
