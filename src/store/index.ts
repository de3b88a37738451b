import '@/i18n/allTexts';
import { opened } from './first';
import { joinStore, type StateOf } from './kit';
import { module as app } from './app';
import { module as auth } from './auth';
import { module as availableTime } from './availableTime';
import { module as blogs } from './blogs';
import { module as bookings } from './bookings';
import { module as calendar } from './calendar';
import { module as contacts } from './contacts';
import { module as feedbacks } from './feedbacks';
import { module as languageLine } from './languageLine';
import { module as languages } from './languages';
import { module as notifications } from './notifications';
import { module as project } from './project';
import { module as socketio } from './socketio';
import { module as tempLocation } from './tempLocation';
import { module as translators } from './translators';
import { module as unavailableTime } from './unavailableTime';
import { module as user } from './user';

// In the order in which their watchers start.
const modules = [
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
] as const;

export type RootState = StateOf<typeof modules>;

joinStore(opened, modules);

export { store } from './first';
