import { user as userModule } from '.';
import { message, run, samira, session, user } from './testing/userSession';

const { actions } = userModule;

const makeUnavailable = async () => {
  samira().translator_data!.available = false;
  await run(actions.getUserDetails(), 'isFetching');
};

test("saves the interpreter's availability, or shows why this failed", async () => {
  const onFinished = jest.fn();
  const setAvailability = actions.setAvailability({
    availability: { available: true, available_for_hours: '2:00' },
    onFinished,
  });
  await run(setAvailability);
  expect(user().userDetails!.translator_data).toMatchObject({ available: true });
  expect([onFinished.mock.calls.length, message()]).toEqual([1, undefined]);

  session.server.fail('translators/availability', 422, { message: 'Too late' });
  await run(setAvailability);
  expect([onFinished.mock.calls.length, message()]).toEqual([1, 'warning: Too late']);
});

test('reports a failed change of the availability even if another device has extended it', async () => {
  await makeUnavailable();
  Object.assign(samira().translator_data!, {
    available: true,
    available_until: '2030-01-01 10:00:00',
  });
  session.server.fail('translators/availability', 500, { message: 'Not now' });
  const availability = { available: true, available_for_hours: '1:00' };
  await run(actions.setAvailability({ availability }));
  expect(message()).toBe('warning: Not now');
});

test('reports a saved availability as a success even if the profile can’t be reloaded', async () => {
  session.server.fail('GET /api/v3/core/users/profile', 500);
  const onFinished = jest.fn();
  await run(actions.setAvailability({ availability: { available: false }, onFinished }));
  expect(user().userDetails!.translator_data).toMatchObject({ id: 31, available: false });
  expect([onFinished.mock.calls.length, message()]).toEqual([1, undefined]);
});

test('sends the chosen hours of availability again on a retry after a lost response', async () => {
  const setAvailability = actions.setAvailability({
    availability: { available: true, available_for_hours: '1:00' },
  });
  await makeUnavailable();
  session.server.dropResponses('translators/availability', 1);
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 2);
  await run(setAvailability);
  expect(message()).toMatch(/^warning/);
  await run(setAvailability);
  expect(session.server.requests('PUT /api/v3/core/translators/availability')).toHaveLength(2);
});
