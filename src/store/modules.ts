/*
 * Collects the store modules in one object, which the compiler checks against `RootState`, and
 * exports them as a list.
 */
import type { RootState } from '@/core/appStore';
import { app } from './app';
import { auth } from './auth';
import { availableTime } from './availableTime';
import { blogs } from './blogs';
import { bookings } from './bookings';
import { calendar } from './calendar';
import { contacts } from './contacts';
import { feedbacks } from './feedbacks';
import type { StoreModule } from './kit';
import { languageLine } from './languageLine';
import { languages } from './languages';
import { notifications } from './notifications';
import { project } from './project';
import { socketio } from './socketio';
import { tempLocation } from './tempLocation';
import { translators } from './translators';
import { unavailableTime } from './unavailableTime';
import { user } from './user';

/** All modules of `RootState`, except for `loads`: `createLazyStore` adds that one itself. */
type Modules = {
  /**
   * Ties each key to a module with the same name and the matching state type, so a module under
   * the wrong key does not compile.
   */
  [Name in Exclude<keyof RootState, 'loads'>]: StoreModule<Name, RootState[Name]>;
};

/**
 * `satisfies` rejects a missing or surplus module but keeps the exact type of each one.
 * `Object.values` follows the order written here, so moving an entry changes when its sagas start.
 */
const byName = {
  app,
  auth,
  bookings,
  user,
  unavailableTime,
  availableTime,
  tempLocation,
  languages,
  translators,
  feedbacks,
  project,
  contacts,
  socketio,
  blogs,
  calendar,
  notifications,
  languageLine,
} satisfies Modules;

/** All store modules, in the order in which their sagas start. */
export const modules = Object.values(byName);
