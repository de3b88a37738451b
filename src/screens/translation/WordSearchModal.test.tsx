/*
 * Drives the word search modal in its multiple mode from typing to confirming, and checks that the
 * handler gets both ticked words and that the modal's scene closes.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { WordSearchModal } from './WordSearchModal';

const session = setUpSession();

test('returns all selected dictionary words if several can be selected', async () => {
  const selectionsHandler = jest.fn();
  // The key matches the scene that the modal names in `useSelection`, so the last check can prove
  // that confirming removed it.
  app.scenes.push({ key: 'dictionaryWords' });
  await render(
    <WordSearchModal pageParam={{ type: 'multiple', selectionsHandler }} />,
    session.store,
  );
  await fireEvent.changeText(screen.getByLabelText('Search'), 'läk');
  for (const name of ['läkare', 'läkemedel'])
    await fireEvent.press(await screen.findByRole('checkbox', { name }));
  await fireEvent.press(screen.getByRole('button', { name: get('DONE') }));
  // Takes the first argument of the first call. It throws if the handler was never called.
  const [[words]] = selectionsHandler.mock.calls;
  expect(words).toMatchObject([{ word: 'läkare' }, { word: 'läkemedel' }]);
  expect(app.scenes).toEqual([]);
});
