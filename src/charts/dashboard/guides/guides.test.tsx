import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, it } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { ChartReferenceGuide } from './ChartReferenceGuide';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const press = (name: string) =>
  act(async () => void fireEvent.click(screen.getByRole('button', { name })));

const said = () => document.body.textContent;

it('explains the bands of form and names its sources', async () => {
  render(<ChartReferenceGuide type="pmc_report" />);
  await press(t('chartReference.title'));
  expect(said().match(/TSB [≤≥]|< TSB <|≤ TSB </g)).toHaveLength(5);
  expect(said()).toContain(`+15 … +25 · ${t('chartReference.tsb.race')}`);
  expect(screen.getAllByRole('button', { name: / · / })).toHaveLength(3);
});
