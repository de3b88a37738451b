import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { ChangePassword } from './ChangePassword';

const session = setUpSession();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const setLanguage = (payload: string) =>
  act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));

beforeEach(() => setLanguage('en'));

describe('ChangePassword', () => {
  const questions: string[] = [];
  const typed = () =>
    ['Current password', 'New password', 'Confirm password'].map(
      (label) => screen.getByLabelText(label).props.value,
    );
  const type = async (...texts: string[]) => {
    for (const [index, label] of ['Current', 'New', 'Confirm'].entries())
      await fireEvent.changeText(screen.getByLabelText(`${label} password`), texts[index]);
  };

  beforeEach(async () => {
    questions.length = 0;
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
      questions.push(text);
      buttons?.at(-1)?.onPress?.();
    });
    app.scenes.push({ key: 'changePassword' });
    await render(<ChangePassword />, session.store);
  });

  test('changes the password only if both new ones match', async () => {
    await type('interpret', 'n', '');
    await press('Save');
    expect([screen.getAllByRole('alert').length, questions]).toEqual([1, []]);
    await type('interpret', 'n', 'n ');
    await press('Save');
    expect(questions).toEqual([
      'Are you sure you want to change your password?',
      'Password and confirm password do not match',
    ]);
    expect(typed()).toEqual(['interpret', 'n', 'n ']);
    expect(session.server.requests('PUT')).toEqual([]);

    await type('interpret', 'new', 'new');
    await press('Save');
    await waitUntil(() => !app.scenes.length);
    expect(session.server.data.people.find(({ id }) => id === 201)!.password).toBe('new');
    expect(typed()).toEqual(['', '', '']);
  });

  test('keeps the typed passwords if the current one is wrong', async () => {
    await type('a guess', 'new', 'new');
    await press('Save');
    await waitUntil(() => app.scenes.length === 2);
    expect(app.scenes.at(-1)!.params!.label).toBe('Your current password is wrong.');
    expect(typed()).toEqual(['a guess', 'new', 'new']);
  });
});
