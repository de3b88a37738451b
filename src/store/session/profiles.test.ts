import { Config } from '@/core/config';
import { AccountStore } from '@/core/storage';
import { UserService } from '../user/service';
import { session } from '../user/testing/userSession';

test.each([
  [18, 'true'],
  [17, 'false'],
])(
  'requests %i kinds of related records with the profile (NEW_NOTIFICATION_PREFERENCE=%s)',
  async (count, setting) => {
    const before = Config.NEW_NOTIFICATION_PREFERENCE;
    Config.NEW_NOTIFICATION_PREFERENCE = setting;
    await UserService.user();
    Config.NEW_NOTIFICATION_PREFERENCE = before;
    const { include } = session.requests()[0].query;
    expect(include.split(',')).toHaveLength(count);
    expect(include).toMatch(/languages\.level ,customer_data\.department\.company\.municipality$/);
  },
);

test('loads the user of an admin app token, even if loading the tenants fails', async () => {
  session.server.data.tokens.set('admin', 102);
  expect(await UserService.userByToken('admin')).toMatchObject({ user: { id: 102 } });
  await AccountStore.setUserDetails({ id: 102 });
  await AccountStore.deactivate(201);
  expect(await AccountStore.getUserTenants()).toHaveLength(2);
  session.server.fail('/core/tenants', 500);
  expect(await UserService.userByToken('admin')).toMatchObject({ user: { id: 102 } });
});
