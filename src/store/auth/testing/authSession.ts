import { throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { setUpSession, until } from '../../testing/session';
import { auth } from '..';

export const session = setUpSession({ modules: [auth], user: null });

export const state = () => session.store.getState();
export const currentScene = () => app.scenes.at(-1);
export const currentId = async () => throwIfError(await AccountStore.getUserDetails())?.id;
export const untilLoaded = () => until(() => !state().auth.loading);
export const credentials = (email: string, password = 'interpret') => ({ email, password });

export const breakPush = () => {
  for (const call of ['enabledPush', 'disabledPush'] as const)
    jest.spyOn(PushService, call).mockImplementation(() => {
      throw new Error('The push service is down');
    });
};

beforeEach(() => {
  app.scenes.push({ key: 'login' });
});
afterEach(() => jest.restoreAllMocks());
