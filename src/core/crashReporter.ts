import * as crash from '@/platform/crash';
import { Config } from './config';
import { Router, whenReady } from './router';
import type { UserRecord } from './storage';

export const CrashReporter = {
  async signIn({ id, type, email, name }: UserRecord) {
    const userType = String(type) === Config.CUSTOMER_ROLE_ID ? 'Customer' : 'Translator';
    crash.setUser(String(id));
    crash.setAttributes({ UserType: userType, userType, email: email ?? '', username: name ?? '' });
  },

  log: (text: string) => crash.log(text),

  logScreen: () => whenReady(({ currentScene }) => crash.log(`${currentScene()}_screen`)),

  logScreenWithAction: (text: string) => crash.log(`${Router.currentScene()}_screen: ${text}`),

  recordError(error: unknown) {
    crash.log('about to send a non fatal error for testing!');
    crash.recordError(error);
  },
};
