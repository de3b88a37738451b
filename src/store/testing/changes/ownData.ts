/*
 * Describes how to test the actions with which users change their own data: availability, profile
 * and messages. Each entry names the sender and creates the payload when the test needs it. An
 * action that edits an existing record first brings that record into the state with `stateAfter`,
 * and then passes it as `shown` beside the new data.
 */
import type { ActionType } from '@/core/actionTypes';
import { pickedFile } from '../pickedFile';
import { addPastBooking, day } from './bookings';
import { byCustomer, byInterpreter, KARIN, SAMIRA, session, stateAfter } from './session';
import type { TestedAction } from './session';

/**
 * Lies on the same day as the bookings from `addBooking`, from midnight until 23:00.
 */
const absence = {
  translator_id: SAMIRA,
  address: '',
  unavailable_from: `${day} 00:00:00`,
  unavailable_until: `${day} 23:00:00`,
  description: 'Semester',
  booking_types: ['all'],
};
export const hours = { start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] };
/**
 * Reuses `hours` as the only period of the only active day.
 */
const schedule = {
  start_date: day,
  end_date: '2030-02-01',
  translatorSchedule: { Monday: { active: true, day_schedule: [hours] } },
};
const location = { from: '2030-01-01 00:00:00', to: '2030-01-05 00:00:00', city: 'Umeå' };

const availabilityActions: Partial<Record<ActionType, TestedAction>> = {
  UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: byInterpreter(() => absence),
  UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: byInterpreter(async () => {
    // The record to change already exists on the server, so loading the list is enough to get it.
    const { unavailableTime } = await stateAfter({ type: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME' });
    return { shown: unavailableTime.data[0], data: absence };
  }),
  UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: byInterpreter(() => 1),

  AVAILABLETIME_ADD_AVAILABLE_TIME: byInterpreter(() => schedule),
  AVAILABLETIME_UPDATE_AVAILABLE_TIME: byInterpreter(async () => {
    const { availableTime } = await stateAfter({ type: 'AVAILABLETIME_GET_AVAILABLE_TIME' });
    return { shown: availableTime.data[0], data: schedule };
  }),
  AVAILABLETIME_DELETE_AVAILABLE_TIME: byInterpreter(() => 1),

  TEMPLOC_NEW_TEMP_LOCATION: byInterpreter(() => location),
  TEMPLOC_UPDATE_TEMP_LOCATION: byInterpreter(async () => {
    // Here a location has to be created before it can be changed. The update then differs from it
    // only in the city.
    const action = { type: 'TEMPLOC_NEW_TEMP_LOCATION', payload: location };
    const { tempLocation } = await stateAfter(action);
    return { shown: tempLocation.data[0], data: { ...location, city: 'Luleå' } };
  }),
  TEMPLOC_DELETE_TEMP_LOCATION: byInterpreter(
    async () => {
      // Returns nothing, so the payload stays undefined: this action carries its id in a field of
      // its own. The fixed 1 is the id that the server gives to the first location.
      await stateAfter({ type: 'TEMPLOC_NEW_TEMP_LOCATION', payload: location });
    },
    { id: 1 },
  ),

  USER_SET_AVAILABILITY: byInterpreter(() => ({
    availability: { available: false, available_for_hours: 0 },
  })),
  USER_GET_AND_SAVE_CURRENT_COORDINATES: byInterpreter(() => ({
    booking_id: addPastBooking().id,
    manualSave: true,
  })),
  USER_DELETE_CHECKIN: byInterpreter(() => ({ location_id: session.server.data.checkins[0].id })),
};

const profileActions: Partial<Record<ActionType, TestedAction>> = {
  UPDATE_PROFILE: byInterpreter(() => ({ name: 'Samira Lind' })),
  USER_SET_SETTINGS: byInterpreter(() => ({ settings: { name: 'Samira Lind' } })),
  USER_CHANGE_PASSWORD: byCustomer(() => ({
    current_password: 'interpret',
    password: 'tolka12',
    password_confirmation: 'tolka12',
  })),
  USER_SAVE_NOTIFICATION_SOUND: byInterpreter(() => ({
    user_id: SAMIRA,
    shown: { preferences: {} },
    preferences: { sound: 'bell' },
  })),
  LANGUAGES_DISALLOWED_CUSTOMER_TYPES: byInterpreter(() => ({
    shown: session.store.getState().user.userDetails,
    disallowed_customer_types: [{ customer_type_id: 2, language_id: 3 }],
  })),
  USER_UPLOAD_BADGE: byInterpreter(() => pickedFile('me.jpg', 'image/jpeg')),
  USER_BLOCK_TRANSLATOR: byCustomer(() => ({ user_id: KARIN, translator_id: 202 })),
  USER_UNBLOCK_TRANSLATOR: byCustomer(async () => {
    // Unblocking needs the id of an entry in `blacklisted_users`, so translator 202 is blocked
    // first and the id is read from the resulting state.
    const payload = { user_id: KARIN, translator_id: 202 };
    const { user } = await stateAfter({ type: 'USER_BLOCK_TRANSLATOR', payload });
    return user.userDetails!.blacklisted_users![0].id;
  }),
};

const messageActions: Partial<Record<ActionType, TestedAction>> = {
  USER_SEND_SURVEY: byInterpreter(() => ({ suvey_id: 7, user_id: SAMIRA, response: [] })),
  USER_SEND_REPLY_TO_ISSUE: byInterpreter(
    () => {
      const { issues } = session.server.data;
      // The two ids change their names: the issue's `booking_issue_id` is sent as `id`, and its
      // own `id` as `comment_id`. The inbox message travels beside the payload, as an extra field
      // of the action.
      const { id, booking_issue_id } = issues.find(({ user_id }) => user_id === SAMIRA)!;
      return { id: booking_issue_id, data: { comment: 'Late bus', comment_id: id } };
    },
    { inboxPayload: { title: 'RE', body: 'Late bus', vt_user_id: SAMIRA, attachments: [] } },
  ),
  USER_SEND_INBOX_COMMENT: byInterpreter(() => {
    // Replies to a ticket of Samira's own, since she is the one who sends the comment.
    const { id } = session.server.data.tickets.find(({ vt_user_id }) => vt_user_id === SAMIRA)!;
    return { id, body: 'Hej', attachments: [] };
  }),
  NOTIFICATION_MARK_AS_READ: byCustomer(() => undefined),
  MARK_AS_READ_INBOX: byCustomer(() => {
    const { notifications } = session.server.data;
    const notification = notifications.find(({ user_id }) => user_id === KARIN)!;
    // Makes the server's notification unread, so that marking it as read really changes something.
    // The function returns nothing, so the action has no payload.
    Object.assign(notification, { inbox: true, read_at: null });
  }),
};

export const ownDataActions = { ...availabilityActions, ...profileActions, ...messageActions };
