import { app } from '@/core/testing/app';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { message, run, samira, session, user } from './testing/userSession';

const { actions } = userModule;

test('blocks and unblocks an interpreter', async () => {
  const blocked = () => user().userDetails!.blacklisted_users!;
  await run(actions.blockTranslator({ user_id: 201, translator_id: 202 }));
  await until(() => blocked().length);
  await run(actions.unBlockTranslator(blocked()[0].id));
  await until(() => !blocked().length);
});

test('blocks an interpreter once when the responses are lost', async () => {
  const { blacklisted_users: blocked } = samira();
  session.server.dropResponses('blacklisted-users', 2);
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 2);
  const block = actions.blockTranslator({ user_id: 201, translator_id: 202 });
  await run(block);
  expect(message()).toMatch(/^warning/);
  app.scenes.pop();
  await run(block);
  expect(blocked).toHaveLength(1);
  await run(actions.unBlockTranslator(blocked[0].id));
  expect([blocked, message()]).toEqual([[], undefined]);
});
