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
const taken = jest.fn();

beforeEach(async () => {
  taken.mockClear();
  await session.signIn(101);
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
  app.reset();
  app.scenes.push({ key: 'subCustomerBooking' });
});

const open = (scene: string, element: React.ReactElement) => {
  app.scenes.push({ key: scene });
  return render(element, session.store);
};
const row = (name: string, role: 'radio' | 'checkbox' = 'radio') =>
  screen.getByRole(role, { name: new RegExp(`^${name}`) });
const shown = (role: 'radio' | 'checkbox' = 'radio') => screen.queryAllByRole(role);
const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Search'), text);
const done = () => fireEvent.press(screen.getByRole('button', { name: 'Done' }));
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
const names = () => taken.mock.calls.at(-1)![0].map(({ name }: { name: string }) => name);

describe('languages', () => {
  const selectLanguages = (pageParam: object) =>
    open(
      'selectLanguages',
      <SelectLanguages pageParam={{ type: 'single', selectionsHandler: taken, ...pageParam }} />,
    );

  test('are found while one types, also those that arrive only then; the first tap counts', async () => {
    const answer = session.server.hold('/languages-app/');
    await selectLanguages({});
    await type('ARA');
    answer();
    await screen.findByRole('radio', { name: /^Arabiska$/ });
    expect(screen.queryByRole('radio', { name: /^Svenska/ })).toBeNull();

    await fireEvent.press(row('Arabiska$'));
    await fireEvent.press(row('Aragonesiska'));
    await act(() => until(() => scenes().length === 1));
    expect(taken.mock.calls).toEqual([[[expect.objectContaining({ id: 3 })]]]);
    expect(scenes()).toEqual(['subCustomerBooking']);
  });

  test('are found also when one among them has no name', async () => {
    const named = ['Arabiska', null, 'Albanska'].map((name, id) => ({ id, name }));
    session.server.fail('/languages-app/', 200, { data: { languages: named } });
    await selectLanguages({});
    await screen.findByRole('radio', { name: /^Arabiska$/ });
    await type('alb');
    expect(shown()).toHaveLength(1);
  });

  test('of the dictionary leave the names of bookings alone', async () => {
    session.store.dispatch(languages.actions.getLanguages());
    await until(() => session.store.getState().languages.allLanguages.length);
    const before = session.store.getState().languages.allLanguages;
    session.server.fail('get-languages', 200, [{ id: 3, name: 'Latin', active: 1 }]);
    await selectLanguages({ dictionary: true });
    await screen.findByRole('radio', { name: 'Latin' });
    expect(shown()).toHaveLength(1);
    expect(session.store.getState().languages.allLanguages).toBe(before);
  });

  test('can be several, which come when they are confirmed, and not when one goes back', async () => {
    const arabic = { id: 3, name: 'Arabiska', language: 'Arabiska' };
    await selectLanguages({ type: 'multiple', selectedLanguages: [arabic] });
    await type('somali');
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Somaliska/ }));
    expect(taken).not.toHaveBeenCalled();
    await done();
    expect(names()).toEqual(['Arabiska', 'Somaliska']);
    expect(scenes()).toEqual(['subCustomerBooking']);
  });
});

test('going back within the moment that a choice is seen closes nothing else', async () => {
  const { unmount } = await open('selectDuration', <SelectDuration selectionsHandler={taken} />);
  await fireEvent.press(row('1.5 hr'));
  expect(taken).toHaveBeenCalledWith(expect.objectContaining({ value: 90, label: '1.5 hr' }));
  app.scenes.pop();
  await unmount();
  app.scenes.push({ key: 'selectDuration' });
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(scenes()).toEqual(['subCustomerBooking', 'selectDuration']);
});

describe('people', () => {
  const selectPeople = (pageParam: object) =>
    open(
      'selectTranslators',
      <SelectTranslators
        pageParam={{ type: 'single', selectionsHandler: taken, ...pageParam } as never}
      />,
    );

  test('interpreters are looked for from the third letter on', async () => {
    await selectPeople({ type: 'multiple' });
    await type('Sa');
    expect(session.requestLines('/core/translators')).toEqual([]);
    await type('Samira');
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Samira/ }));
    await type('');
    await done();
    expect(names()).toEqual(['Samira Haddad']);
  });

  test('a search that got no answer is not one that found nobody', async () => {
    session.server.fail('/core/translators?', 0, undefined, 1);
    await selectPeople({ type: 'multiple' });
    await type('Sam');
    await screen.findByText(get('NETWORK_ERROR'));
    await fireEvent.press(screen.getByRole('button', { name: 'Refresh' }));
    await screen.findByRole('checkbox', { name: /^Samira/ });
  });

  test('colleagues are those of the own department; without one nobody is asked', async () => {
    const { unmount } = await selectPeople({ isCustomer: true });
    await screen.findByRole('radio', { name: /^Mikkel/ });
    await act(() => until(() => !session.store.getState().user.loading));
    const everybody = shown().length;
    await type('z');
    expect(shown()).toHaveLength(everybody);
    await type('Mik');
    expect(shown()).toHaveLength(1);
    await unmount();

    const before = session.requestLines('/customers').length;
    await setCustomer({ department: null });
    await selectPeople({ isCustomer: true });
    expect(session.requestLines('/customers')).toHaveLength(before);
    screen.getByText(get('NO_DATA'));
    expect(screen.queryByRole('button', { name: 'Refresh' })).toBeNull();
  });
});

describe('genders and levels', () => {
  const [male, female] = [{ code: 'male' }, { code: 'female' }];
  const [basic, court] = [{ code: 'basic' }, { code: 'court' }];

  test.each([
    ['one gender of two goes', [male, female], male, [female]],
    ['the last gender stays', [female, court], female, [female, court]],
    ['without any the first tap chooses one', [court], male, [court, male]],
    ['the last level stays', [male, court], court, [male, court]],
    [
      'a level that was chosen before its list came goes, too',
      [male, basic, { code: '5', id: 5 }],
      { code: 'court', id: 5 },
      [male, basic],
    ],
    ['one level of two goes', [male, basic, court], court, [male, basic]],
  ])('%s', (_, chosen, pressed, after) => expect(toggleLevel(chosen, pressed)).toEqual(after));

  test('levels that arrive late change nothing of what was chosen', async () => {
    const answer = session.server.hold('translator-levels');
    await open(
      'selectTranslatorLevels',
      <SelectTranslatorLevels selectionsHandler={taken} initialValue={[male, female]} />,
    );
    await fireEvent.press(row('Male', 'checkbox'));
    answer();
    await screen.findByRole('checkbox', { name: /^Authorised/ });
    await done();
    expect(taken).toHaveBeenCalledWith([female]);
  });

  test.each([2, '2'])('without genders the setting of the customer is chosen: %j', async (id) => {
    await setCustomer({ translator_levels_setting: [id] });
    await open(
      'selectTranslatorLevels',
      <SelectTranslatorLevels
        genderEnabled={false}
        selectionsHandler={taken}
        initialValue={[basic]}
      />,
    );
    await screen.findByRole('checkbox', { name: /^Authorised/, checked: true });
    await done();
    expect(taken).toHaveBeenCalledWith([expect.objectContaining({ id: 2 })]);
  });
});

describe('any choices', () => {
  const numbers = Array.from({ length: 11 }, (_, id) => ({ id, name: `Number ${id}` }));
  const selectChoices = (params: object) =>
    open(
      'selectChoices',
      <SelectChoices
        title="Choose"
        choices={[]}
        pickerType="single"
        onFinish={taken}
        {...params}
      />,
    );

  test('can be a record of names; pressing the chosen one gives it up', async () => {
    const choices = { SE: 'Sweden', NO: 'Norway' };
    await selectChoices({ choices, initialChoices: [{ id: 'SE', name: 'Sweden' }] });
    screen.getByRole('radio', { name: /^Sweden/, checked: true });
    expect(screen.queryByLabelText('Search')).toBeNull();
    await fireEvent.press(row('Sweden'));
    expect(taken).toHaveBeenCalledWith([]);
  });

  test('are searched when there are more than ten, in whatever letters', async () => {
    await selectChoices({ choices: numbers, pickerType: 'multiple' });
    await type('number 10 ');
    expect(shown('checkbox')).toHaveLength(1);
    await done();
    expect(taken).toHaveBeenCalledWith([]);
  });

  test('can include one, such as "All", that excludes the others', async () => {
    const [all] = numbers;
    await selectChoices({
      choices: numbers,
      initialChoices: [all],
      pickerType: 'multiple',
      exclusiveId: all.id,
    });
    const checked = () => screen.getAllByRole('checkbox', { checked: true }).length;
    await fireEvent.press(row('Number 1$', 'checkbox'));
    await fireEvent.press(row('Number 2', 'checkbox'));
    expect(checked()).toBe(2);
    await fireEvent.press(row('Number 0', 'checkbox'));
    await done();
    expect(taken).toHaveBeenCalledWith([all]);
  });

  test('can stand in groups', async () => {
    const grown = { id: 1, name: { title: 'Grown-ups', a1: 'Alone', a2: 'With somebody' } };
    await selectChoices({ choices: [{ id: 2, name: 'Nobody' }, grown] });
    expect(shown()).toHaveLength(4);
    await fireEvent.press(row('With'));
    expect(taken).toHaveBeenCalledWith([{ id: 'a2', name: 'With somebody' }]);
  });
});

describe('customer types that an interpreter declines', () => {
  const health = { id: 1, name: 'Health' };
  const school = { id: 3, name: 'School' };

  test('replace those of the language alone, and none that can not be seen', () => {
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

  test('are saved only once they are there', async () => {
    await session.signIn(201);
    session.store.dispatch({ type: 'USER_SET_CUSTOMER_TYPES', payload: [] });
    const answer = session.server.hold('customer-types');
    await open(
      'selectCustomerTypes',
      <SelectCustomerTypes language={{ id: 3, name: 'Arabiska' }} />,
    );
    expect(screen.queryByRole('button', { name: 'Done' })).toBeNull();
    answer();
    await fireEvent.press(await screen.findByRole('checkbox', { name: /^Skola/ }));
    await type('Hälso');
    await done();
    await act(() => until(() => scenes().length === 1));
    const sent = session.server.requests('users/profile').find(({ method }) => method === 'PUT');
    expect(sent!.body).toEqual({
      disallowed_customer_types: [{ customer_type_id: 3, language_id: 3 }],
    });
  });
});
