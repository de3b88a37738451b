/*
 * Checks which customer types a signed-out and a signed-in caller get.
 */
import { AccountStore } from '@/core/storage';
import { CustomerTypeService } from './customerTypes';
import { session } from './testing/userSession';

test('loads only public customer types before the sign-in', async () => {
  await AccountStore.logout(201);
  const types = await CustomerTypeService.getAll();
  expect(types).toEqual(await CustomerTypeService.public());
  expect(types.every(({ enabled }) => enabled)).toBe(true);
  expect(session.requests().at(-1)!.headers.authorization).toBeUndefined();
  await AccountStore.login(201);
  expect((await CustomerTypeService.getAll()).length).toBeGreaterThan(types.length);
  // The account is signed in again at this point, so the failure must reach the caller and not
  // turn into the public list.
  session.server.fail('customer-types?', 500);
  await expect(CustomerTypeService.getAll()).rejects.toMatchObject({ status: 500 });
});
