/*
 * Tests the temporary locations through a session whose requests are answered by a test server. An
 * action's effect arrives later, so each test dispatches and then waits until the state shows the
 * result. `app.scenes` is the stack of open screens, so its content tells whether a form was
 * closed or kept.
 */
import { app } from '@/core/testing/app';
import { tempLocation } from './tempLocation';
import { setUpSession, until } from './testing/session';

const { actions } = tempLocation;
const session = setUpSession({ modules: [tempLocation] });
const state = () => session.store.getState().tempLocation;
const stay = { from: '2030-01-01 00:00:00', to: '2030-01-05 00:00:00', city: 'Umeå' };

test('adds, changes and deletes a temporary location of an interpreter', async () => {
  app.scenes.push({ key: 'addressSelector' });
  session.store.dispatch(actions.newTempLocation(stay, 'form'));
  await until(() => state().data.length);
  expect([app.scenes, state().data]).toEqual([[], [{ ...stay, id: 1, user_id: 201 }]]);

  // Only the city differs, and the form's data has no owner: the expected request body shows that
  // `user_id` 201 is added on the way.
  const data = { ...stay, city: 'Luleå' };
  session.store.dispatch(actions.updateTempLocation({ shown: state().data[0], data }));
  await until(() => state().data[0].city === 'Luleå');
  expect(session.requests('PUT')[0].body).toEqual({ id: 1, data: { ...data, user_id: 201 } });

  session.store.dispatch(actions.deleteTempLocation(1));
  await until(() => !state().data.length);
});

// The form must still be the only scene right after loading ends; the message about the failure
// follows as a second scene.
test("keeps the form of a temporary location open when it can't be saved", async () => {
  app.scenes.push({ key: 'tempLocation' });
  session.server.fail('POST', 500);
  session.store.dispatch(actions.newTempLocation(stay));
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  expect(app.scenes).toHaveLength(1);
  await until(() => app.scenes[1]?.key === 'notificationModal');
});
