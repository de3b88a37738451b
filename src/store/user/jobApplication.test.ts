/*
 * Checks that a job application is reported as sent when the server has really stored it, and
 * which error text a rejection shows. The first test goes through failed submissions, a lost
 * response and a repeated application in turn, on the same simulated server.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { user as userModule } from '.';
import { applicationErrorText } from './jobApplication';
import { message, run, session } from './testing/userSession';

const { actions } = userModule;

test('reports a job application as sent only after it was submitted', async () => {
  const application = { email: 'samira@example.com', first_name: 'Samira' };
  for (const status of [0, 503]) {
    session.server.fail('submit-application', status, {}, 1);
    await run(actions.submitKalmeoForm(application));
    expect(message()).toMatch(/^warning: ./);
    // `splice(0)` also empties the list, so that the next round counts its own scenes.
    expect(app.scenes.splice(0)).toHaveLength(1);
  }

  app.scenes.push({ key: 'kalmeoApplication' });
  // The server stores the application but its answer gets lost. The single entry in `forms` below
  // shows that it was not stored twice.
  session.server.dropResponses('submit-application', 1);
  await run(actions.submitKalmeoForm(application, 'form'));
  expect(app.scenes).toEqual([{ key: 'kalmeoSuccess' }]);
  expect(session.server.data.forms).toEqual([{ kind: 'job application', body: application }]);

  await run(actions.submitKalmeoForm(application));
  expect(message()).toBe('warning: The email has already been taken.');
});

// Each row holds the expected text, the reason for the test's title, and the body of the server's
// response.
test.each([
  ['Taken', 'because of the e-mail address', { message: 'Invalid', errors: { email: ['Taken'] } }],
  ['Invalid', 'because of another field', { message: 'Invalid', errors: { city: ['Unknown'] } }],
  ['Taken', 'without a general message', { errors: { email: ['Taken'] } }],
  [get('SOMETHING_WENT_WRONG'), 'without a reason', undefined],
])('shows "%s" when the server rejects a job application %s', (text, _why, data) =>
  expect(applicationErrorText({ isAxiosError: true, response: { status: 422, data } })).toBe(text),
);
