import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { message, run, session } from './testing/userSession';
import { applicationErrorText } from './registration';
import { user as userModule } from '.';

const { actions } = userModule;

test('reports a job application as sent only after it was submitted', async () => {
  const application = { email: 'samira@example.com', first_name: 'Samira' };
  for (const status of [0, 503]) {
    session.server.fail('submit-application', status, {}, 1);
    await run(actions.submitKalmeoForm(application));
    expect(message()).toMatch(/^warning: ./);
    expect(app.scenes.splice(0)).toHaveLength(1);
  }

  app.scenes.push({ key: 'kalmeoApplication' });
  session.server.dropResponses('submit-application', 1);
  await run(actions.submitKalmeoForm(application, 'form'));
  expect(app.scenes).toEqual([{ key: 'kalmeoSuccess' }]);
  expect(session.server.data.forms).toEqual([{ kind: 'job application', body: application }]);

  await run(actions.submitKalmeoForm(application));
  expect(message()).toBe('warning: The email has already been taken.');
});

test.each([
  [{ message: 'Invalid', errors: { email: ['Taken'] } }, 'Taken'],
  [{ message: 'Invalid', errors: { city: ['Unknown'] } }, 'Invalid'],
  [{ errors: { email: ['Taken'] } }, 'Taken'],
  [undefined, get('SOMETHING_WENT_WRONG')],
])('shows the reason for a rejected job application: %j, "%s"', (data, text) =>
  expect(applicationErrorText({ isAxiosError: true, response: { status: 422, data } })).toBe(text),
);
