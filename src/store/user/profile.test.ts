/*
 * Tests how the profile is reloaded, saved and protected from outdated responses, and how a
 * password is changed. Most reload tests go through `reload`, which holds the response so that
 * something else can happen first. The password tests count calls of the callback, since it may
 * only run when the password has been saved. `samira()` is the user's record on the test server:
 * changing it changes what the next request returns.
 */
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { profiles } from '../session/profiles';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { message, run, samira, session, user } from './testing/userSession';

const { actions } = userModule;

const PROFILE = '/core/users/profile';

/**
 * `meanwhile` runs between the dispatch and the release of the response. The helper then waits for
 * the callback, so a reload that doesn't call it fails the test, whatever the outcome of the
 * request.
 */
const reload = async (meanwhile?: () => Promise<unknown>) => {
  const onLoadFinished = jest.fn();
  const release = session.server.hold(PROFILE);
  session.store.dispatch(actions.getUserDetails({ onLoadFinished }));
  await until(() => session.requests().length);
  await meanwhile?.();
  release();
  await until(() => onLoadFinished.mock.calls.length);
  expect(user().isFetching).toBe(false);
};

test('updates the profile in the state and on the device when it is reloaded', async () => {
  samira().name = 'Samira Lind';
  await reload();
  expect(user().userDetails).toMatchObject({ name: 'Samira Lind' });
  expect(await AccountStore.getUserDetails()).toMatchObject({ name: 'Samira Lind' });
});

test('accepts lists in the profile that the server sends as objects', async () => {
  const [spoken] = samira().languages;
  // The keys are dropped and the values kept: `{ 2: spoken }` becomes `[spoken]`, and `{}` becomes
  // `[]`.
  Object.assign(samira(), { languages: { 2: spoken }, training_records: {} });
  await reload();
  expect(user().userDetails).toMatchObject({ languages: [spoken], training_records: [] });
});

test('ignores a reloaded profile that arrives after a sign-out or a change of account', async () => {
  const before = user().userDetails;
  // The late response must not store the profile again, so the device still has none afterwards.
  await reload(() => AccountStore.logout(201));
  expect(await AccountStore.getUserDetails()).toBeNull();
  await AccountStore.login(201);
  await reload(async () => {
    // Here another account takes the place of 201 on the device, and the late response for 201
    // must not overwrite it.
    await AccountStore.deactivate(201);
    await AccountStore.setUserDetails({ id: 202 });
  });
  expect(await AccountStore.getUserDetails()).toMatchObject({ id: 202 });
  // `toBe` compares the object itself: even an equal copy of the profile in the state would fail.
  expect(user().userDetails).toBe(before);
});

test('keeps the profile and runs the callback when the profile can’t be reloaded', async () => {
  session.server.fail(PROFILE, 500);
  await reload();
  expect(user().userDetails).toMatchObject({ id: 201 });
});

test('runs the callback of a profile reload even if a newer reload cancels it', async () => {
  const onLoadFinished = jest.fn();
  session.store.dispatch(actions.getUserDetails({ onLoadFinished }));
  // Dispatched right after the first one, with no `await` between them, so the first reload is
  // still running when it is cancelled.
  session.store.dispatch(actions.getUserDetails());
  await until(() => !user().isFetching);
  expect(onLoadFinished).toHaveBeenCalledTimes(1);
});

test('saves the profile, reloads it and shows a success message', async () => {
  await run(actions.updateProfileSetting({ mobile: '070-1' }));
  await session.store.waitForAction('USER_GET_USER_DETAILS');
  expect(message()).toBe('success: Success');
  // The save has to be the first request, because the reload that follows would otherwise fetch
  // the old number.
  expect(session.requests()[0]).toMatchObject({ method: 'PUT', body: { mobile: '070-1' } });
  await until(() => user().userDetails!.mobile === '070-1');
});

test('keeps the form open when a new password is rejected', async () => {
  const toasts: string[] = [];
  plugInToast((text) => toasts.push(text));
  const cb = jest.fn();
  const request = { current_password: 'wrong', password: 'new', password_confirmation: 'new' };
  app.scenes.push({ key: 'changePassword' });

  await run(actions.changePassword(request, cb));
  expect(message()).toBe('warning: Your current password is wrong.');
  app.scenes.pop();
  // The user has confused the fields: the "new" password is the current one.
  const swapped = { password: 'interpret', password_confirmation: 'interpret' };
  // The requested password is already the valid one. That alone must not count as a saved change,
  // because the current password given is wrong.
  await run(actions.changePassword({ current_password: 'new', ...swapped }, cb));
  expect(message()).toBe('warning: Your current password is wrong.');
  // Neither of the two rejected attempts may have run the callback or shown a toast.
  expect([cb.mock.calls, toasts]).toEqual([[], []]);

  app.scenes.pop();
  await run(actions.changePassword({ ...request, current_password: 'interpret' }, cb));
  expect(cb).toHaveBeenCalledTimes(1);
  expect(toasts).toEqual(['Successfully changed password']);
  // The form's scene has to be gone too once the password is accepted.
  expect(app.scenes).toEqual([]);
});

test.each([
  ['last', 1],
  ['previous', 2],
])(
  'reports a changed password as saved when the response to the %s attempt was lost',
  async (_, times) => {
    const cb = jest.fn();
    // `times` is both the number of lost responses and the number of attempts below.
    session.server.dropResponses(`PUT /api/v3${PROFILE}`, times);
    const request = {
      current_password: 'interpret',
      password: 'new',
      password_confirmation: 'new',
    };
    for (let attempt = 0; attempt < times; attempt++)
      await run(actions.changePassword(request, cb));
    // The callback runs once in total: with `times` = 2, two attempts still give one call.
    expect([samira().password, cb.mock.calls.length]).toEqual(['new', 1]);
  },
);

test('reports a failure when the response to a new password is empty', async () => {
  const cb = jest.fn();
  // The first PUT gets an empty response and doesn't save anything, so the old password is still
  // valid at the end.
  session.server.respond(`PUT /api/v3${PROFILE}`, '', 1);
  const request = { current_password: 'interpret', password: 'new', password_confirmation: 'new' };
  await run(actions.changePassword(request, cb));
  expect([samira().password, cb.mock.calls.length]).toEqual(['interpret', 0]);
  expect(message()).toMatch(/^warning/);
});

test('ignores an older profile that arrives after a newer one', async () => {
  // Fetched before the name changes below, so it holds the old name.
  const older = await profiles.user();
  const { promise, resolve } = Promise.withResolvers<typeof older>();
  // Only the next call gets the pending promise. Later calls reach the real function and load the
  // newer profile.
  const load = jest.spyOn(profiles, 'user').mockReturnValueOnce(promise);
  // A second `getUserDetails` would cancel the first one: load the older profile with another action.
  session.store.dispatch(actions.initProfile());
  // `initProfile` has to take the pending promise before `getUserDetails` runs, or the newer load
  // would get it instead.
  await until(() => load.mock.calls.length);

  samira().name = 'Samira Lind';
  await run(actions.getUserDetails(), 'isFetching');
  // The older profile arrives only now, when the newer one is already in the state.
  resolve(older);
  await until(() => !user().loading);
  expect(user().userDetails).toMatchObject({ name: 'Samira Lind' });
});
