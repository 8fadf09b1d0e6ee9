import { render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { Blur, BlurScope } from './Blur.tsx';

const phone = vi.hoisted(() => ({ android: 0, reduced: false }));

vi.mock('./device', () => ({
  get androidApiLevel() {
    return phone.android;
  },
}));
vi.mock('./accessibility', () => ({
  watchAccessibility(_setting: string, listener: (on: boolean) => void) {
    listener(phone.reduced);
    return () => undefined;
  },
}));
vi.mock('expo-blur', () => ({
  BlurTargetView: ({ children }: { children: ReactNode }) => <div>{children}</div>,
  BlurView: () => <i data-testid="blur" />,
}));

test.each([
  { on: 'an iPhone', android: 0, behind: null, blurs: true },
  { on: 'an iPhone with less transparency', android: 0, behind: null, reduced: true, blurs: false },
  { on: 'Android 12', android: 31, behind: <b />, blurs: true },
  { on: 'Android 12 with nothing behind', android: 31, behind: null, blurs: false },
  { on: 'Android 11', android: 30, behind: <b />, blurs: false },
])('$on blurs: $blurs', ({ android, behind, reduced = false, blurs }) => {
  Object.assign(phone, { android, reduced });
  const { container } = render(
    <BlurScope behind={behind}>
      <Blur dark amount={10} fallbackColor="#353535" />
    </BlurScope>,
  );
  expect(screen.queryAllByTestId('blur')).toHaveLength(blurs ? 1 : 0);
  const last = container.lastElementChild as HTMLElement;
  if (!blurs) expect(getComputedStyle(last).backgroundColor).toBe('rgba(53, 53, 53, 1.00)');
});
