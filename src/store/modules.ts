import { app } from './app';
import { auth } from './auth';
import { availableTime } from './availableTime';
import { blogs } from './blogs';
import { bookings } from './bookings';
import { calendar } from './calendar';
import { contacts } from './contacts';
import { feedbacks } from './feedbacks';
import { languageLine } from './languageLine';
import { languages } from './languages';
import { notifications } from './notifications';
import { project } from './project';
import { socketio } from './socketio';
import { tempLocation } from './tempLocation';
import { translators } from './translators';
import { unavailableTime } from './unavailableTime';
import { user } from './user';

/** All of them, in the order in which their watchers start. */
export const modules = [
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
