/*
 * Tests the pickers through what a user reads, types and presses, with server responses that are
 * held back, replaced or made to fail where timing and errors matter. Before each test, a user
 * signs in and the stack of scenes is reset to one base scene. `open` puts the picker's scene on
 * top, so a test can see whether the picker closes itself and nothing else. Results arrive in the
 * shared mock `onChosen`. The functions `pairsOf` and `toggleLevel` are also tested directly,
 * without rendering.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { languages } from '@/store/languages';
import { setUpSession, until } from '@/store/testing/session';
import { SelectChoices, SelectDuration } from './SelectChoices';
import { pairsOf, SelectCustomerTypes } from './SelectCustomerTypes';
import { SelectLanguages } from './SelectLanguages';
import { SelectTranslatorLevels, toggleLevel } from './SelectTranslatorLevels';
import { SelectTranslators } from './SelectTranslators';

const session = setUpSession();
const onChosen = jest.fn();

beforeEach(async () => {
  // The mock is shared, so calls from the previous test must be forgotten.
  onChosen.mockClear();
  await session.signIn(101);
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  app.reset();
  // The base scene should outlive the picker: if it is missing at the end, one scene too many was
  // closed.
  app.scenes.push({ key: 'subCustomerBooking' });
});

// Restores real timers even if the test that fakes them fails, since other tests wait for
// responses.
afterEach(() => jest.useRealTimers());

/**
 * `scene` must be the name under which the picker closes itself. It is pushed before rendering, as
 * when the app opens a screen.
 */
const open = (scene: string, element: React.ReactElement) => {
  app.scenes.push({ key: scene });
  return render(element, session.store);
};
/**
 * The name is a pattern that is only tied to the start. Add `$` where another name begins alike:
 * 'Number 1' also matches 'Number 10', but 'Number 1$' doesn't.
 */
const choice = (name: string, role: 'radio' | 'checkbox' = 'radio') =>
  screen.getByRole(role, { name: new RegExp(`^${name}`) });
/**
 * Gives an empty list instead of an error if there are no choices, so that tests can count them.
 */
const choices = (role: 'radio' | 'checkbox' = 'radio') => screen.queryAllByRole(role);
const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Search'), text);
const done = () => fireEvent.press(screen.getByRole('button', { name: 'Done' }));
/**
 * Changes some fields of the customer data and keeps the rest of the profile. Needs a signed-in
 * user, and `act` lets mounted components take in the change.
 */
const setCustomer = (changes: object) => {
  const { userDetails } = session.store.getState().user;
  const customer_data = { ...userDetails!.customer_data, ...changes };
  return act(() =>
    session.store.dispatch({
      type: 'USER_SET_USER_DETAILS',
      userDetails: { ...userDetails!, customer_data },
    }),
  );
};
const scenes = () => app.scenes.map(({ key }) => key);
/**
 * Reads the latest call only, and throws if nothing has been chosen yet.
 */
const names = () => onChosen.mock.calls.at(-1)![0].map(({ name }: { name: string }) => name);

describe('SelectLanguages', () => {
  const selectLanguages = (pageParam: object) =>
    open(
      'selectLanguages',
      <SelectLanguages pageParam={{ type: 'single', selectionsHandler: onChosen, ...pageParam }} />,
    );

  test('finds languages that load while the user types', async () => {
    // Hold the response before rendering, because the picker requests the languages as soon as it
    // mounts.
    const respond = session.server.hold('/languages-app/');
    await selectLanguages({});
    await type('ARA');
    respond();
    await screen.findByRole('radio', { name: /^Arabiska$/ });
    // Svenska would be listed if the late response were shown without the filter.
    expect(screen.queryByRole('radio', { name: /^Svenska/ })).toBeNull();
  });

  test('selects only the first language when the user taps two in a row', async () => {
    await selectLanguages({});
    await screen.findByRole('radio', { name: /^Arabiska$/ });
    await fireEvent.press(choice('Arabiska$'));
    // The second press comes before the test waits for the picker to close, so it reaches a list
    // that is still on the screen.
    await fireEvent.press(choice('Aragonesiska'));
    await act(() => until(() => scenes().length === 1));
    // The nesting stands for one call, with one argument, which is a list of one language.
    expect(onChosen.mock.calls).toEqual([[[expect.objectContaining({ id: 3 })]]]);
    expect(scenes()).toEqual(['subCustomerBooking']);
  });

  test('searches the languages even if one of them has no name', async () => {
    // The ids are the positions: 0, 1 and 2. The middle language has no name, so a search that
    // treats each name as a text would throw.
    const named = ['Arabiska', null, 'Albanska'].map((name, id) => ({ id, name }));
    session.server.respond('/languages-app/', { data: { languages: named } });
    await selectLanguages({});
    await screen.findByRole('radio', { name: /^Arabiska$/ });
    await type('alb');
    expect(choices()).toHaveLength(1);
  });

  test('loads the dictionary’s languages without replacing those for bookings', async () => {
    // Load the languages for bookings first, so that there is a list that the dictionary could
    // overwrite.
    session.store.dispatch(languages.actions.getLanguages());
    await until(() => session.store.getState().languages.allLanguages.length);
    const before = session.store.getState().languages.allLanguages;
    session.server.respond('get-languages', [{ id: 3, name: 'Latin', active: 1 }]);
    await selectLanguages({ dictionary: true });
    await screen.findByRole('radio', { name: 'Latin' });
    expect(choices()).toHaveLength(1);
    // `toBe` compares identity: even an equal copy of the list would fail.
    expect(session.store.getState().languages.allLanguages).toBe(before);
  });

  test('returns several languages once the selection is confirmed', async () => {
    const arabic = { id: 3, name: 'Arabiska', language: 'Arabiska' };
    await selectLanguages({ type: 'multiple', selectedLanguages: [arabic] });
    // The search hides Arabiska, which must stay selected all the same.
    await type('somali');
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Somaliska/ }));
    // With several choices, a press only changes the selection. Nothing is returned before Done.
    expect(onChosen).not.toHaveBeenCalled();
    await done();
    expect(names()).toEqual(['Arabiska', 'Somaliska']);
    expect(scenes()).toEqual(['subCustomerBooking']);
  });
});

test('closes no other screen if the user goes back right after selecting a duration', async () => {
  const { unmount } = await open('selectDuration', <SelectDuration selectionsHandler={onChosen} />);
  // From here on, time stands still, so whatever the press schedules runs only when the test
  // advances the clock.
  jest.useFakeTimers();
  await fireEvent.press(choice('1.5 hr'));
  expect(onChosen).toHaveBeenCalledWith(expect.objectContaining({ value: 90, label: '1.5 hr' }));
  // Going back removes the scene and unmounts the picker before any delayed closing can run.
  app.scenes.pop();
  await unmount();
  // A new scene with the same name is the trap: a delayed closing that survived the unmount would
  // remove it.
  app.scenes.push({ key: 'selectDuration' });
  jest.advanceTimersByTime(1000);
  expect(scenes()).toEqual(['subCustomerBooking', 'selectDuration']);
});

describe('SelectTranslators', () => {
  const selectPeople = (pageParam: object) =>
    open(
      'selectTranslators',
      <SelectTranslators
        pageParam={{ type: 'single', selectionsHandler: onChosen, ...pageParam } as never}
      />,
    );

  test('searches for interpreters from the third letter on', async () => {
    await selectPeople({ type: 'multiple' });
    await type('Sa');
    // Two letters are below the minimum of three, so no request may have been sent.
    expect(session.requestLines('/core/translators')).toEqual([]);
    await type('Samira');
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Samira/ }));
    // Emptying the text ends the search. Samira must still be selected, although she no longer has
    // to be among the results.
    await type('');
    await done();
    expect(names()).toEqual(['Samira Haddad']);
  });

  test('lists all selected interpreters while there is no search', async () => {
    const [samira, yusuf] = ['Samira', 'Yusuf'].map((name, id) => ({ id, name }));
    // The store only holds Yusuf, so Samira can be listed and deselected only because the picker
    // adds the initial selection.
    session.store.dispatch({ type: 'TRANSLATORS_SET_TRANSLATORS', data: [yusuf] });
    await selectPeople({ type: 'multiple', initialValue: [samira, yusuf] });
    await fireEvent.press(choice('Samira', 'checkbox'));
    await done();
    expect(names()).toEqual(['Yusuf']);
  });

  test('shows an error and a retry when the search for interpreters fails', async () => {
    // Must precede the typing, which starts the search. After the failure, Refresh repeats the
    // search with the same text.
    session.server.fail('/core/translators?', 0, undefined, 1);
    await selectPeople({ type: 'multiple' });
    await type('Sam');
    await screen.findByText(get('NETWORK_ERROR'));
    await fireEvent.press(screen.getByRole('button', { name: 'Refresh' }));
    await screen.findByRole('checkbox', { name: /^Samira/ });
  });

  test('lists colleagues in the user’s department, and requests nothing for users without a department', async () => {
    const { unmount } = await selectPeople({ isCustomer: true });
    await screen.findByRole('radio', { name: /^Mikkel/ });
    // Wait for loading to end, so that the count below is final.
    await act(() => until(() => !session.store.getState().user.loading));
    const colleagueCount = choices().length;
    // A single letter doesn't filter, so the count stays the same. Three letters do.
    await type('z');
    expect(choices()).toHaveLength(colleagueCount);
    await type('Mik');
    expect(choices()).toHaveLength(1);
    await unmount();

    // The first picker has already sent requests, so compare with their number instead of
    // expecting none.
    const before = session.requestLines('/customers').length;
    await setCustomer({ department: null });
    await selectPeople({ isCustomer: true });
    expect(session.requestLines('/customers')).toHaveLength(before);
    // Without a department, an empty list is a normal result: the user sees the text for no data,
    // and no button to retry.
    screen.getByText(get('NO_DATA'));
    expect(screen.queryByRole('button', { name: 'Refresh' })).toBeNull();
  });
});

describe('SelectTranslatorLevels', () => {
  const [male, female] = [{ code: 'male' }, { code: 'female' }];
  const [basic, court] = [{ code: 'basic' }, { code: 'court' }];

  // Each row holds the case, the selected choices, the pressed one and the expected selection.
  // Genders and levels are judged apart: with Female and one level selected, Female is the last
  // gender and stays. In the row with id 5, the codes '5' and 'court' differ, so only the id shows
  // that both are the same level.
  test.each([
    ['deselects one of two selected genders', [male, female], male, [female]],
    ['keeps the only selected gender', [female, court], female, [female, court]],
    ['selects a first gender', [court], male, [court, male]],
    ['keeps the only selected level', [male, court], court, [male, court]],
    [
      'deselects a level whose name had not loaded before',
      [male, basic, { code: '5', id: 5 }],
      { code: 'court', id: 5 },
      [male, basic],
    ],
    ['deselects one of two selected levels', [male, basic, court], court, [male, basic]],
  ])('%s on a press', (_case, chosen, pressed, after) =>
    expect(toggleLevel(chosen, pressed)).toEqual(after),
  );

  test('keeps the user’s selection when the interpreter levels load late', async () => {
    // Held back so that the user can change the genders before any level is listed.
    const respond = session.server.hold('translator-levels');
    await open(
      'selectTranslatorLevels',
      <SelectTranslatorLevels selectionsHandler={onChosen} initialValue={[male, female]} />,
    );
    await fireEvent.press(choice('Male', 'checkbox'));
    respond();
    await screen.findByRole('checkbox', { name: /^Authorised/ });
    await done();
    // Both genders were selected and Male was pressed, which leaves Female. The levels that arrive
    // later must not reset this.
    expect(onChosen).toHaveBeenCalledWith([female]);
  });

  // The profile can hold the id as a number or as a text. Both must select the level with the
  // number 2.
  test.each([2, '2'])(
    'selects the profile’s interpreter level if no genders can be chosen (saved id: %j)',
    async (id) => {
      // Must come before opening, because the picker reads the profile only once.
      await setCustomer({ translator_levels_setting: [id] });
      await open(
        'selectTranslatorLevels',
        <SelectTranslatorLevels
          genderEnabled={false}
          selectionsHandler={onChosen}
          initialValue={[basic]}
        />,
      );
      await screen.findByRole('checkbox', { name: /^Authorised/, checked: true });
      await done();
      // The initial value `basic` is missing from the result: without genders, the levels in the
      // profile take precedence.
      expect(onChosen).toHaveBeenCalledWith([expect.objectContaining({ id: 2 })]);
    },
  );
});

describe('SelectChoices', () => {
  // Eleven choices, one more than the picker shows without a search field.
  const numbers = Array.from({ length: 11 }, (_, id) => ({ id, name: `Number ${id}` }));
  const selectChoices = (params: object) =>
    open(
      'selectChoices',
      <SelectChoices
        title="Choose"
        choices={[]}
        pickerType="single"
        onFinish={onChosen}
        {...params}
      />,
    );

  test('deselects the selected option when the user taps it again', async () => {
    const choices = { SE: 'Sweden', NO: 'Norway' };
    await selectChoices({ choices, initialChoices: [{ id: 'SE', name: 'Sweden' }] });
    screen.getByRole('radio', { name: /^Sweden/, checked: true });
    // Two choices are too few for a search field.
    expect(screen.queryByLabelText('Search')).toBeNull();
    await fireEvent.press(choice('Sweden'));
    // Tapping the selected choice again leaves none, which the picker reports as an empty list.
    expect(onChosen).toHaveBeenCalledWith([]);
  });

  test('shows a case-insensitive search field for more than ten choices', async () => {
    await selectChoices({ choices: numbers, pickerType: 'multiple' });
    // Differs from the name 'Number 10' in its small letter and the space at the end, and must
    // still find it.
    await type('number 10 ');
    expect(choices('checkbox')).toHaveLength(1);
    await done();
    // The search alone selects nothing, and Done is allowed with an empty selection.
    expect(onChosen).toHaveBeenCalledWith([]);
  });

  test('lets one choice, such as "All", exclude the others', async () => {
    const [all] = numbers;
    await selectChoices({
      choices: numbers,
      initialChoices: [all],
      pickerType: 'multiple',
      exclusiveId: all.id,
    });
    const checked = () => screen.getAllByRole('checkbox', { checked: true }).length;
    // Deselects Number 0, the exclusive choice. With Number 2 added, two choices are checked
    // rather than three.
    await fireEvent.press(choice('Number 1$', 'checkbox'));
    await fireEvent.press(choice('Number 2', 'checkbox'));
    expect(checked()).toBe(2);
    // The exclusive choice works the other way round, too: it removes Number 1 and Number 2.
    await fireEvent.press(choice('Number 0', 'checkbox'));
    await done();
    expect(onChosen).toHaveBeenCalledWith([all]);
  });

  test('lists the choices of a group below its heading', async () => {
    const grown = { id: 1, name: { title: 'Grown-ups', a1: 'Alone', a2: 'With somebody' } };
    await selectChoices({ choices: [{ id: 2, name: 'Nobody' }, grown] });
    // Nobody, Grown-ups, Alone and With somebody. The heading repeats the title, but isn't a radio
    // button and doesn't count.
    expect(choices()).toHaveLength(4);
    await fireEvent.press(choice('With'));
    // The result is the member with its own id, not the group around it.
    expect(onChosen).toHaveBeenCalledWith([{ id: 'a2', name: 'With somebody' }]);
  });
});

describe('SelectCustomerTypes', () => {
  const health = { id: 1, name: 'Health' };
  const school = { id: 3, name: 'School' };

  test('changes only the customer types of the chosen language that the list shows', () => {
    // One pair for each case: a listed type of the chosen language, the same type for another
    // language, and a type that isn't listed. Only the first is replaced.
    const saved = [
      { customer_type_id: 1, language_id: 3 },
      { customer_type_id: 1, language_id: 5, id: 77 },
      { customer_type_id: 9, language_id: 3 },
    ];
    expect(pairsOf({ id: 3 }, [school], [health, school], saved)).toEqual([
      { customer_type_id: 3, language_id: 3 },
      { customer_type_id: 1, language_id: 5 },
      { customer_type_id: 9, language_id: 3 },
    ]);
  });

  test('saves declined customer types only after the list of types has loaded', async () => {
    await session.signIn(201);
    // Empty the types, because the picker requests them only if the store has none.
    session.store.dispatch({ type: 'USER_SET_CUSTOMER_TYPES', payload: [] });
    const respond = session.server.hold('customer-types');
    await open(
      'selectCustomerTypes',
      <SelectCustomerTypes language={{ id: 3, name: 'Arabiska' }} />,
    );
    // While the types are missing, the picker has no action for Done and so must not offer the
    // button.
    expect(screen.queryByRole('button', { name: 'Done' })).toBeNull();
    respond();
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Skola/ }));
    // Hides Skola, which was just ticked, to show that saving doesn't depend on the search.
    await type('Hälso');
    await done();
    await act(() => until(() => scenes().length === 1));
    // Pick out the request that saves, by its method as well as its path.
    const sent = session.server.requests('users/profile').find(({ method }) => method === 'PUT');
    expect(sent!.body).toEqual({
      disallowed_customer_types: [{ customer_type_id: 3, language_id: 3 }],
    });
  });
});
