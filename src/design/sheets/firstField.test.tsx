/*
 * Checks that a field with the props of firstField ends up focused on both phone systems, and on
 * Android not straight away.
 */
import { render, screen } from '@testing-library/react';
import { Platform } from 'react-native';
import { expect, test, vi } from 'vitest';
import { NumberField } from '../controls/NumberField';
import { firstField } from './firstField';

test.each(['android', 'ios'] as const)(
  'a sheet on %s begins in its first field',
  async (system) => {
    vi.spyOn(Platform, 'OS', 'get').mockReturnValue(system as typeof Platform.OS);
    render(
      <NumberField label="Metres" value="" onChangeText={() => undefined} {...firstField()} />,
    );
    const field = screen.getByLabelText('Metres');
    // Android would take it for chosen already, and raise no keyboard.
    if (system === 'android') expect(document.activeElement).not.toBe(field);
    // Runs on real time: the Android focus comes after 400 ms, within the second that waitFor
    // allows by default.
    await vi.waitFor(() => expect(document.activeElement).toBe(field));
  },
);
