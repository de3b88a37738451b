/*
 * Tests the blocking of customer types and municipalities from the press of a button to the saved
 * request. Each test prepares the interpreter's record on the fake server and opens the screen.
 * Choices are then made by calling the `onFinish` of the scene that the screen opened, without
 * rendering that scene. The results are read from the server's record or from the bodies of the
 * PUT requests.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { BookingPreferences } from './BookingPreferences';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert');
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const state = () => session.store.getState().user;
/**
 * Matches the condition under which the screen shows its spinner. Tests wait for it between two
 * changes, because the second must start from the saved list.
 */
const isIdle = () => !state().loading && !state().isFetching;
/**
 * Looks the record up at each call, so a test can both prepare it and later read what a save has
 * made of it.
 */
const samira = () => session.server.data.people.find(({ id }) => id === 201)!;
const savedChanges = () =>
  session.server.requests('PUT /api/v3/core/users/profile').map(({ body }) => body as any);

// Clears the recorded alerts, so that the first call in a test is its own, and sets English,
// because buttons are found by their English names.
beforeEach(async () => {
  alert.mockReset();
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});

/**
 * Waits for both lists as well as for idleness: the tests take entries out of these lists right
 * afterwards and would get undefined from an empty one.
 */
const openPreferences = async () => {
  await render(<BookingPreferences />, session.store);
  await waitUntil(() => state().customerTypes.length && state().municipalities.length && isIdle());
};

test('sends all blocked customer types when the interpreter blocks or unblocks one', async () => {
  samira().disallowed_customer_types = [{ customer_type_id: 1, language_id: null }];
  await openPreferences();
  const [first, second] = state().customerTypes;
  // Opens the section; its "Add" button isn't rendered while it is closed.
  await press('Block a customer type');
  await press('Add a customer type');
  // Takes the picker's scene off the list of opened scenes, so that the next `pop` can't return an
  // old one.
  const { key, params } = app.scenes.pop()!;
  expect([key, params!.initialChoices]).toEqual(['selectChoices', [first]]);
  // Finishes with the complete selection, the earlier choice included, as the picker replaces the
  // list and doesn't add to it.
  await act(() => params!.onFinish([first, second]));
  await waitUntil(() => screen.queryByText(second.name));
  await waitUntil(isIdle);
  await press(`Delete, ${first.name}`);
  await waitUntil(() => !screen.queryByText(first.name) && isIdle());
  // Each request must hold the full list: both types after the first change, and only the second
  // after the deletion.
  expect(savedChanges().map((body) => body.disallowed_customer_types)).toEqual([
    [first.id, second.id],
    [second.id],
  ]);
});

test('keeps a customer type blocked for one language when another type is blocked', async () => {
  const inArabic = { customer_type_id: 1, language_id: 3 };
  samira().disallowed_customer_types = [inArabic, { customer_type_id: 2, language_id: null }];
  // Language 3 appears twice on purpose: the new type must be blocked once for 3 and once for 7,
  // not three times.
  samira().languages = [3, 7, 3].map((language_id) => ({ ...samira().languages[0], language_id }));
  await openPreferences();
  const [first, second, third] = state().customerTypes;
  await press('Block a customer type');
  await press('Add a customer type');
  await act(() => app.scenes.pop()!.params!.onFinish([first, second, third]));
  await waitUntil(() => screen.queryByText(third.name));
  await waitUntil(isIdle);
  // The first two types keep exactly what was saved, although the interpreter also has language 7.
  // Only the third, which is new, gets one pair per language.
  expect(samira().disallowed_customer_types).toEqual([
    inArabic,
    { customer_type_id: 2, language_id: null },
    { customer_type_id: 3, language_id: 3 },
    { customer_type_id: 3, language_id: 7 },
  ]);
});

test('keeps earlier blocked municipalities when another is added after a failed profile reload', async () => {
  await openPreferences();
  const [first, second] = state().municipalities;
  await press('Block a municipality');
  // With this failure, the list on the screen can't be refreshed from the profile request after a
  // save.
  session.server.fail('GET /api/v3/core/users/profile', 500);
  const add = async (chosen: object[]) => {
    await press('Add a municipality');
    const { params } = app.scenes.pop()!;
    // Builds on the choices that the screen itself passes in. If the first municipality were
    // missing there, the second save would send one id and the final count would be 1.
    await act(() => params!.onFinish([...params!.initialChoices, ...chosen]));
    await waitUntil(() => screen.queryByText((chosen[0] as any).name));
    await waitUntil(isIdle);
  };
  await add([first]);
  await add([second]);
  expect(samira().black_listed_municipalities).toHaveLength(2);
});

test('shows no button to block a municipality until the municipalities are loaded', async () => {
  // A null list counts as loaded and empty, so here it's only the missing municipalities that hold
  // back the button.
  samira().black_listed_municipalities = null as never;
  session.server.fail('/core/municipalities', 500, {}, 1);
  await render(<BookingPreferences />, session.store);
  await press('Block a municipality');
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByRole('button', { name: 'Add a municipality' })).toBeNull();
  // The retry reloads the data, and this time the municipalities must arrive for the button to
  // appear.
  await press('Refresh');
  await waitUntil(() => screen.queryByRole('button', { name: 'Add a municipality' }) && isIdle());
});

test('shows employed interpreters a message instead of blocking a municipality', async () => {
  samira().translator_data!.is_employee = true;
  samira().black_listed_municipalities = [{ municipality_id: 180 }];
  await openPreferences();
  // Sets the status in the store too, because the screen asks the store at the moment of the press
  // whether the interpreter is employed.
  await act(() =>
    session.store.dispatch({ type: 'USER_SET_USER_EMPLOYEMENT_STATUS', payload: true }),
  );
  await press('Block a municipality');
  // One municipality is blocked, so exactly one button matches this pattern.
  await press(/^Delete/);
  expect(alert.mock.calls[0][0]).toBe('Cannot be blocked');
  // The alert replaces the save: no request may have been sent at all.
  expect(savedChanges()).toEqual([]);
});
