import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { GET_ATHLETE, GET_PROFILE } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { Empty, showInTabs } from './inTabs.fixture';
import { navigationRef } from './navigationRef';
import { useScreen } from './useScreen';
import { useUnsavedChanges } from './useUnsavedChanges';

function Form() {
  const { navigation } = useScreen<'textForm'>();
  const [text, setText] = useState('');
  useUnsavedChanges(navigation, text !== '');
  return <input aria-label="Text" value={text} onChange={({ target }) => setText(target.value)} />;
}

const select = (id: number) => act(async () => dispatch({ type: GET_ATHLETE, payload: { id } }));
const athletes = [{ id: 100 }, { id: 101 }, { id: 102 }];
const isNew = { data: { date: '1405/01/05' } };
const isStored = { data: { id: 7, type: 1 } };

test.each([
  ['a typed note is still for whom it was typed', isNew, 'Well done', 101],
  ['one that is stored keeps its athlete by itself', isStored, 'Well done', 102],
  ['an empty form is for anybody', isNew, '', 102],
])('after another athlete was selected elsewhere: %s', async (_case, params, text, expected) => {
  dispatch({ type: GET_PROFILE, payload: { athletes } });
  await select(100);
  await showInTabs({ textForm: Form, notification: Empty }, 'textForm', params);
  fireEvent.change(screen.getByLabelText('Text'), { target: { value: text } });
  // In front of the form itself, that is whom the user means.
  await select(101);
  await act(async () => navigationRef.navigate('notification'));
  await select(102);
  await act(async () => navigationRef.goBack());
  expect(getState().athlete?.id).toBe(expected);
});
