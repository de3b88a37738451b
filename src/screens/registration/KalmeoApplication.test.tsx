import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession, until } from '@/store/testing/session';
import { KalmeoApplication } from './KalmeoApplication';

const session = setUpSession();

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

describe('KalmeoApplication', () => {
  const choose = (...names: string[]) =>
    act(() => {
      const { choices, onFinish } = app.scenes.pop()!.params!;
      onFinish(choices.filter((choice: { name: string }) => names.includes(choice.name)));
    });

  test('sends a Kalmeo application with the chosen options and the latest profile', async () => {
    await session.signIn(202);
    const languages = [{ language_id: 66 }, { language_id: 66 }, { language_id: 3 }];
    // Change the profile on another device: the application must contain the changed values.
    Object.assign(
      session.server.data.people.find(({ id }) => id === 202)!,
      {
        name: 'Yusuf Ali Warsame',
        mobile: '070-2',
        languages,
      },
    );
    app.scenes.push({ key: 'kalmeoApplication' });
    session.server.respond('candidate-fields', { data: {} }, 1);
    session.server.fail('GET /api/v3/core/users/profile', 500, {}, 1);
    await render(<KalmeoApplication />, session.store);
    for (const _what of ['profile', 'fields'])
      await fireEvent.press(await screen.findByRole('button', { name: get('REFRESH') }));
    await act(() => session.store.waitForAction('USER_SET_KALMEO_FIELDS'));
    await press(get('APPLY'));
    expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);

    await press(new RegExp(`^${get('ADD_INDUSTRY')}`));
    await choose('Vård', 'Event');
    const [service] = screen.getAllByRole('button', { name: get('SERVICE') });
    await fireEvent.press(service);
    await choose('Undersköterska');
    const [experience] = screen.getAllByRole('button', { name: get('EXPERIENCE') });
    await fireEvent.press(experience);
    await choose('10+ ');

    // Choose the industry "Lager" instead of "Event", and keep "Vård": the service that was chosen
    // for "Vård" must stay.
    await press(new RegExp(`^${get('ADD_INDUSTRY')}`));
    await choose('Vård', 'Lager');
    screen.getByRole('button', { name: `${get('SERVICE')}, Undersköterska` });

    await press(new RegExp(`^${get('ADD_AVAILABLITY')}`));
    await choose('Helger');
    await press(get('APPLY'));
    expect(session.requestLines('application')).toEqual([]);
    await fireEvent.press(screen.getByRole('checkbox'));
    await act(async () => {
      await press(get('APPLY'));
      await press(get('APPLY'));
      await until(() => app.scenes.at(-1)?.key === 'kalmeoSuccess');
    });
    expect(session.requestLines('submit-application')).toHaveLength(1);
    expect(session.server.data.forms.at(-1)!.body).toEqual({
      first_name: 'Yusuf',
      last_name: 'Ali Warsame',
      email: 'yusuf@example.com',
      address: 'Drottninggatan 71, 111 36 Stockholm',
      mobile: '070-2',
      is_interpreter: 0,
      is_text_translator: 0,
      is_internal_staff: 1,
      is_devs: 0,
      industries: ['1', '2'],
      availability: ['3'],
      gdpr: 1,
      services: {
        1: [{ service: 'Undersköterska', experience: '10+ ' }],
        2: [{ service: '', experience: '' }],
      },
      languages: [66, 3],
      has_driving_license: 1,
      city: 'Stockholm',
      gender: 'male',
    });
  });
});
