/*
 * Covers both ways of blocking an interpreter, from the list of blocked ones and from the question
 * after a feedback, and checks that they save the same record. It also covers unblocking, leaving
 * for the profile and a list with a damaged entry.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import { FeedbackBlock } from './FeedbackBlock';
import { ProfileTranslatorBlock } from './ProfileTranslatorBlock';
import { KARIN, SAMIRA } from './testing/pastSession';

const session = setUpSession();
// The expected record names this user as the customer, so each test needs the sign-in first.
beforeEach(() => session.signIn(KARIN));
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
/**
 * Reads the recorded requests anew on each call, so it can be polled until a block arrives.
 */
const savedBlocks = () =>
  session.requests('POST /api/v3/core/blacklisted-users').map(({ body }) => body);
const blockOfSamira = {
  customer_id: KARIN,
  translator_id: SAMIRA,
  customer_type: 'users',
  created_via: 'qm-mobile-ios',
};

test('blocks a selected interpreter, and unblocks them', async () => {
  await render(<ProfileTranslatorBlock />, session.store);
  await waitUntil(() => screen.queryByText(get('NO_DATA')));
  await press('ADD');
  // The selection scene isn't rendered here; its handler is taken from the params and called as
  // the selection would call it.
  const { selectionsHandler } = app.scenes.pop()!.params!.pageParam;
  // An empty selection must not block anyone. The check for exactly one saved record further down
  // would fail if it did.
  await act(() => selectionsHandler([]));
  await act(() => selectionsHandler([{ id: SAMIRA, name: 'Samira Haddad' }]));
  await waitUntil(() => screen.queryByText('Samira Haddad'));
  expect(savedBlocks()).toEqual([blockOfSamira]);
  await press('UNBLOCK');
  await waitUntil(() => !screen.queryByText('Samira Haddad'));
  await press('CLOSE');
  expect(app.scenes.at(-1)!.key).toBe('profile');
});

test('lists blocked interpreters although another entry is damaged', async () => {
  // The null entry must be skipped without losing the one after it. `as never` gets the malformed
  // details past the type checker.
  const blacklisted_users = [null, { id: 9, translator: { id: 202, name: 'Yusuf Warsame' } }];
  const userDetails = { id: KARIN, blacklisted_users } as never;
  await render(<ProfileTranslatorBlock />, session.store);
  await waitUntil(() => screen.queryByText(get('NO_DATA')));
  // Dispatched only after the first load has shown an empty list, so that load can't overwrite
  // these details.
  await act(() => session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails }));
  screen.getByText('Yusuf Warsame');
});

test('blocks an interpreter when the customer confirms it after the feedback', async () => {
  app.scenes.push({ key: 'feedbackBlock' });
  // The two ids differ on purpose: the saved record must hold `translator_id`, not 31.
  const translator = { id: 31, translator_id: SAMIRA, name: 'Samira Haddad' };
  await render(<FeedbackBlock translator={translator} />, session.store);
  await fireEvent.press(screen.getByRole('button', { name: 'Yes' }));
  expect(app.scenes).toEqual([]);
  // The scene is already closed at this point, but the request may still be on its way.
  await waitUntil(() => savedBlocks().length);
  expect(savedBlocks()).toEqual([blockOfSamira]);
});
