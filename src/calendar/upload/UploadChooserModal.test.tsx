import { render } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { UploadChooserModal } from './UploadChooserModal';

beforeAll(loadAllTexts);

test('a watch that is plugged in changes what the way to it says', () => {
  setRuntimeLocale('en');
  vi.stubGlobal('showDirectoryPicker', () => undefined);
  const chooser = (deviceConnected: boolean) => (
    <UploadChooserModal
      visible
      deviceConnected={deviceConnected}
      onClose={() => undefined}
      onPickFile={() => undefined}
      onDeviceSync={() => undefined}
    />
  );
  const { rerender } = render(chooser(false));
  expect(document.body.textContent).toContain(t('native.n6ce3f71627fd'));
  rerender(chooser(true));
  expect(document.body.textContent).toContain(t('native.n646376ffece3'));
});
