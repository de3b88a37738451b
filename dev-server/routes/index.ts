/*
 * Puts the server's routes together: `addRoutes` hands one `api` to each function in `services`,
 * in the order of the array, and each function registers its own routes on it. To add a group of
 * routes, import its function and list it in `services`, since the import alone doesn't call it.
 */
import type { Api } from '../api.ts';
import { addApplicationRoutes } from './applications.ts';
import { addAvailabilityRoutes } from './availability.ts';
import { addBlogRoutes } from './blog.ts';
import { addBookingRoutes } from './bookings.ts';
import { addCalendarRoutes } from './calendar.ts';
import { addChatRoutes } from './chat.ts';
import { addCheckinRoutes } from './checkins.ts';
import { addDecisionRoutes } from './decisions.ts';
import { addDictionaryRoutes } from './dictionary.ts';
import { addDocumentRoutes } from './documents.ts';
import { addFeedbackRoutes } from './feedback.ts';
import { addInboxRoutes } from './inbox.ts';
import { addIssueRoutes } from './issues.ts';
import { addMapRoutes } from './maps.ts';
import { addMoneyRoutes } from './money.ts';
import { addNotificationRoutes } from './notifications.ts';
import { addOrderRoutes } from './orders.ts';
import { addProfileRoutes } from './profile.ts';
import { addReferenceRoutes } from './reference.ts';
import { addRegistrationRoutes } from './registration.ts';
import { addSessionRoutes } from './sessions.ts';
import { addSignInRoutes } from './signIn.ts';
import { addStorageRoutes } from './storage.ts';
import { addTranslationRoutes } from './translations.ts';
import { addTravelRoutes } from './travel.ts';
import { addWebPageRoutes } from './webPages.ts';

/**
 * The functions get nothing but `api`, and their results are ignored. They have to register their
 * routes synchronously, because a returned promise wouldn't be awaited.
 */
const services = [
  addApplicationRoutes,
  addAvailabilityRoutes,
  addBlogRoutes,
  addBookingRoutes,
  addCalendarRoutes,
  addChatRoutes,
  addCheckinRoutes,
  addDecisionRoutes,
  addDictionaryRoutes,
  addDocumentRoutes,
  addFeedbackRoutes,
  addInboxRoutes,
  addIssueRoutes,
  addMapRoutes,
  addMoneyRoutes,
  addNotificationRoutes,
  addOrderRoutes,
  addProfileRoutes,
  addReferenceRoutes,
  addRegistrationRoutes,
  addSessionRoutes,
  addSignInRoutes,
  addStorageRoutes,
  addTranslationRoutes,
  addTravelRoutes,
  addWebPageRoutes,
];

/**
 * Call this once for each `api`: a second call would register the same routes again.
 */
export function addRoutes(api: Api) {
  for (const addRoutes of services) addRoutes(api);
}
