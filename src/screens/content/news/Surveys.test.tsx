import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import type { Survey as SurveyRecord } from '@/store/user/records';
import { Survey } from './Survey';
import { Surveys } from './Surveys';

const session = setUpSession();
const button = (name: string | RegExp) => screen.getByRole('button', { name });
const user = () => session.server.data.people.find(({ id }) => id === 201)!;
beforeEach(() =>
  act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' })),
);

const survey = (): SurveyRecord => ({
  id: 8,
  title: 'How is it?',
  end_date: dayjs().add(1, 'minute').format('YYYY-MM-DD HH:mm:ss'),
  pivot: { status: 'pending' },
  survey_question: [
    { id: 1, title: 'Words', question_type: 'textarea' },
    { id: 2, title: 'One', question_type: 'radio', option_name: ['Yes', 'No'] },
    { id: 3, title: 'Some', question_type: 'checkbox', option_name: ['Sound', 'Picture'] },
    { id: 4, title: 'Unknown', question_type: 'stars' },
    { id: 5, title: 'Without options', question_type: 'radio', option_name: {} as never },
    null as never,
  ],
});

const fill = async () => {
  user().survey = [survey()];
  app.scenes.push({ key: 'surveys' }, { key: 'survey', params: { survey: survey() } });
  await render(<Survey survey={survey()} />, session.store);
};
const press = (role: 'radio' | 'checkbox', name: string) =>
  fireEvent.press(screen.getByRole(role, { name }));
const sent = () => session.requests('POST /api/v3/core/survey').map(({ body }) => body);
const send = () => fireEvent.press(button(get('SEND_RESPONSE')));
const frontScene = () => app.scenes.at(-1)?.key;

test('lists only surveys that can still be answered', async () => {
  const past = dayjs().subtract(1, 'minute').format('YYYY-MM-DD HH:mm:ss');
  user().survey = [
    null as never,
    survey(),
    { ...survey(), id: 9, title: 'Answered', pivot: { status: 'completed' } },
    { ...survey(), id: 10, title: 'Over', end_date: past },
  ];
  await render(<Surveys />, session.store);
  await waitUntil(() => screen.queryByRole('button', { name: /How is it/ }));
  expect(screen.queryByText(/Answered|Over/)).toBeNull();
  await fireEvent.press(button(/How is it/));
  expect(app.scenes.at(-1)).toMatchObject({ key: 'survey', params: { survey: { id: 8 } } });

  user().survey = [];
  await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
  await waitUntil(() => screen.queryByText(get('NO_AVAILABLE_SURVEYS')));
});

test('sends the answers in the order in which they were given, and closes the survey', async () => {
  await fill();
  await press('checkbox', 'Picture');
  await press('checkbox', 'Sound');
  await press('checkbox', 'Picture');
  await press('radio', 'No');
  await press('radio', 'Yes');
  await fireEvent.changeText(screen.getByLabelText('Words'), 'Well');
  await fireEvent.changeText(screen.getByLabelText('Words'), '');
  await send();
  await waitUntil(() => frontScene() === 'notificationModal');
  const author = { user_id: 201 };
  expect(sent()).toEqual([
    {
      suvey_id: 8,
      user_id: 201,
      response: [
        { ...author, question_id: 3, answer: ['Sound'] },
        { ...author, question_id: 2, answer: 'Yes' },
        { ...author, question_id: 1, answer: '' },
      ],
    },
  ]);
  expect(app.scenes.map(({ key }) => key)).toEqual(['surveys', 'notificationModal']);
  await waitUntil(
    () => session.store.getState().user.userDetails!.survey![0].pivot.status === 'completed',
  );
});

test('keeps the answers to a survey after a failure, and saves them only once', async () => {
  session.server.respond('POST /api/v3/core/survey', '<html>Sign in to the hotel</html>', 1);
  session.server.fail('POST /api/v3/core/survey', 422, { message: 'Not now' }, 1);
  await fill();
  await press('radio', 'No');
  await send();
  await waitUntil(() => frontScene() === 'notificationModal');
  expect(app.scenes.at(-1)!.params!.label).toBe('Not now');
  expect(screen.getByRole('radio', { name: 'No' })).toBeChecked();

  app.scenes.pop();
  await send();
  await waitUntil(() => frontScene() === 'notificationModal');
  expect(app.scenes.at(-1)!.params!.notificationType).toBe('warning');

  app.scenes.pop();
  session.server.dropResponses('POST /api/v3/core/survey');
  await send();
  await waitUntil(() => frontScene() === 'notificationModal');
  expect(app.scenes.at(-1)!.params!.notificationType).toBe('success');
  expect(session.server.data.forms).toHaveLength(1);
});
