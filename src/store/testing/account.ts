/*
 * Connects the app to a development server and stores an account as if it had logged in.
 * `connectApp` has to come first, because `storeAccount` already loads the user through the app's
 * own service.
 */
import { Config } from '@/core/config';
import { AccountStore, TokenStore } from '@/core/storage';
import { appSettingsFor, type DevServer } from '../../../dev-server';
import type { User } from '../user/records';
import { UserService } from '../user/service';
import { setReportedServer } from './until';

export const connectApp = (server: DevServer) => {
  Object.assign(Config, appSettingsFor(server.url));
  setReportedServer(server);
};

export const storeAccount = async (server: DevServer, id: number): Promise<User> => {
  // The server must know the token before the user is requested. The bare id is stored first, and
  // the full record replaces it afterwards.
  server.data.tokens.set(`token-${id}`, id);
  await AccountStore.setUserDetails({ id });
  await TokenStore.setUserToken({ id, token_type: 'Bearer', access_token: `token-${id}` });
  const { user } = await UserService.user();
  await AccountStore.setUserDetails(user);
  return user;
};
