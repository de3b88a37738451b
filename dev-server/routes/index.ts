import type { Api } from '../api.ts';
import { applications } from './applications.ts';
import { availability } from './availability.ts';
import { blog } from './blog.ts';
import { bookings } from './bookings.ts';
import { calendar } from './calendar.ts';
import { chat } from './chat.ts';
import { checkins } from './checkins.ts';
import { decisions } from './decisions.ts';
import { dictionary } from './dictionary.ts';
import { documents } from './documents.ts';
import { feedback } from './feedback.ts';
import { inbox } from './inbox.ts';
import { issues } from './issues.ts';
import { maps } from './maps.ts';
import { money } from './money.ts';
import { notifications } from './notifications.ts';
import { orders } from './orders.ts';
import { profile } from './profile.ts';
import { reference } from './reference.ts';
import { registration } from './registration.ts';
import { sessions } from './sessions.ts';
import { signIn } from './signIn.ts';
import { storage } from './storage.ts';
import { translations } from './translations.ts';
import { travel } from './travel.ts';
import { webPages } from './webPages.ts';

const services = [
  applications,
  availability,
  blog,
  bookings,
  calendar,
  chat,
  checkins,
  decisions,
  dictionary,
  documents,
  feedback,
  inbox,
  issues,
  maps,
  money,
  notifications,
  orders,
  profile,
  reference,
  registration,
  sessions,
  signIn,
  storage,
  translations,
  travel,
  webPages,
];

export function routes(api: Api) {
  for (const addRoutes of services) addRoutes(api);
}
