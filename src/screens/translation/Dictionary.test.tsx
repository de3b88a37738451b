import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { Dictionary } from './Dictionary';

const session = setUpSession();
const type = (text: string) => fireEvent.changeText(screen.getByLabelText(get('ENTER_TEXT')), text);
const translate = () => fireEvent.press(screen.getByRole('button', { name: get('TRANSLATE') }));
const findSuggestion = (name: string) => screen.findByRole('button', { name });
const chooseLanguage = async (id: number, name: string) => {
  await fireEvent.press(screen.getByRole('button', { name: new RegExp(get('SELECT_LANGUAGE')) }));
  const { pageParam } = app.scenes.pop()!.params!;
  await act(() => pageParam.selectionsHandler([{ id, name, language: name }]));
};

beforeEach(() => render(<Dictionary />, session.store));

test('translates a typed word, even if it is too short for suggestions', async () => {
  await chooseLanguage(51, 'Polska');
  await type('Läkare');
  await translate();
  await screen.findByText('lekarz');
  screen.getByText(/^.+: Vantorels ordlista$/);
  await type('lä');
  await translate();
  await screen.findByText(get('NO_WORD_FOUND', { language: 'Polska' }));
});

test('translates a pressed suggestion, and clears the translation when the language changes', async () => {
  await chooseLanguage(51, 'Polska');
  await type('sjuksk');
  await fireEvent.press(await findSuggestion('sjuksköterska'));
  await screen.findByText('pielęgniarka');
  await chooseLanguage(66, 'Somaliska');
  expect(screen.queryByText('pielęgniarka')).toBeNull();
  await translate();
  await screen.findByText(get('NO_WORD_FOUND', { language: 'Somaliska' }));
});

test('skips suggestions of the dictionary that have no word', async () => {
  await chooseLanguage(51, 'Polska');
  session.server.respond('get-words', [{ id: 1 }, null, { id: 2, word: 'läkare' }], 1);
  await type('läk');
  await findSuggestion('läkare');
});

test('shows an error when the dictionary returns an empty response', async () => {
  await chooseLanguage(51, 'Polska');
  await type('läkare');
  session.server.respond('translate', '', 1);
  await translate();
  await screen.findByText(get('SOMETHING_WENT_WRONG'));
});

test('ignores dictionary suggestions that arrive after the text has changed', async () => {
  const release = session.server.hold('q=sjukhus');
  await type('sjukhus');
  await type('sku');
  await type('skola');
  await findSuggestion('skola');
  release();
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  await type('sj');
  expect(screen.queryByRole('button', { name: 'sjukhus' })).toBeNull();
});
