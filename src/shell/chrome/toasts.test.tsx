import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { wayOut, waysOut } from '#/design/motion/waysOut';
import { AppModal, ModalFront } from '#/design/sheets/AppModal';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { AppToastHost } from './AppToastHost';
import { Toaster } from './Toaster';
import { hideToast, type ToastMessage } from './toastSurface';

const network = vi.hoisted(() => ({ connected: true }));
vi.mock('#/platform/network', () => ({ fetchNetwork: async () => network }));

const frame = { x: 0, y: 0, width: 390, height: 800 };
const insets = { top: 20, left: 0, right: 0, bottom: 0 };
const App = ({ modal = false }) => (
  <SafeAreaProvider initialMetrics={{ frame, insets }}>
    <div data-testid="screen">
      <AppToastHost />
    </div>
    <ModalFront value={<AppToastHost />}>
      <AppModal visible={modal} />
    </ModalFront>
  </SafeAreaProvider>
);
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const toast = async (message: ToastMessage, failure?: unknown) => {
  Toaster(message, failure);
  await pass(300);
};
const saved: ToastMessage = { type: 'success', text1: 'Saved' };

beforeEach(async () => {
  vi.useFakeTimers();
  await loadAllTexts();
  setRuntimeLocale('en');
  network.connected = true;
});
afterEach(() => {
  cleanup();
  hideToast();
  vi.useRealTimers();
});

test('a message stays for a while, and the next one takes its place for as long', async () => {
  render(<App />);
  await toast(saved);
  expect(screen.queryByRole('alert')).toBeNull();
  await pass(3000);
  await toast({ type: 'info', text1: 'Sent' });
  expect(screen.queryByText('Saved')).toBeNull();
  await pass(3800);
  expect(screen.getByText('Sent')).toBeTruthy();
  await pass(800);
  expect(screen.queryByText('Sent')).toBeNull();
});

test('a message that comes behind the lock is there for whoever unlocks the phone', async () => {
  const lock = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  render(<App />);
  await toast(saved);
  await pass(60_000);
  lock.mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
  await pass(3800);
  expect(screen.getByText('Saved')).toBeTruthy();
  await pass(800);
  expect(screen.queryByText('Saved')).toBeNull();
});

test('a failure makes an error of any message, and a lost connection speaks for itself', async () => {
  render(<App />);
  await toast(saved, new Error('no'));
  expect(screen.getByRole('alert').textContent).toContain('Saved');
  network.connected = false;
  await toast(saved);
  expect(screen.getByRole('alert').textContent).toContain('No internet connection');
  expect(screen.queryByText('Saved')).toBeNull();
});

test('an open modal shows the toast in place of the screen below it', async () => {
  const { rerender } = render(<App />);
  await toast(saved);
  rerender(<App modal />);
  await pass(300);
  expect(screen.getByRole('dialog').textContent).toContain('Saved');
  expect(screen.getByTestId('screen').textContent).toBe('');
  rerender(<App />);
  expect(screen.getByTestId('screen').textContent).toContain('Saved');
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  await pass(300);
  expect(screen.queryByText('Saved')).toBeNull();
});

test('a toast stands clear of the ways out that are drawn, also of a screen opened meanwhile', async () => {
  const spans: Record<string, [number, number]> = {
    bar: [10, 58],
    below: [100, 148],
    hidden: [0, 0],
  };
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    const [top, bottom] = spans[this.id] ?? [0, 68];
    return new DOMRect(0, top, 390, bottom - top);
  });
  const way = (id: string) => <View key={id} id={id} ref={wayOut} />;
  const place = () => screen.getByText('Saved').closest<HTMLElement>('[style*="top"]')?.style.top;
  const shown = (...ids: string[]) => [<App key="app" />, ...ids.map(way)];
  const { rerender } = render(shown('hidden', 'below'));
  await toast(saved);
  expect(place()).toBe('12px');
  rerender(shown('bar', 'below'));
  await pass(300);
  expect(place()).toBe('160px');
  // What is kept of a screen that has gone would keep all of it in memory.
  rerender(shown());
  await pass(0);
  expect(waysOut.get()).toEqual([]);
});
