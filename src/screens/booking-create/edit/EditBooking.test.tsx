/*
 * Runs the edit form against a test server and checks what ends up in the saved booking. `open`
 * adds a booking, loads the list and renders the form; a test then edits fields, and `submit` or
 * `save` confirms the question. The server's record is a live object: tests change it in place to
 * play a colleague, and read it again after saving. Navigation is the array `app.scenes`, whose
 * last entry is the scene on top, so messages and pickers are read from there and popped. Alerts
 * are mocked, so tests press their buttons by calling `onPress`.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { startGoogleServices } from '@/platform/googleServices';
import { mockDevice } from '@/platform/testing/mockDevice';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import '@/store/testing/fastTimers';
import { setUpSession, until } from '@/store/testing/session';
import { appSettingsFor } from '../../../../dev-server';
import { bookingMapping, createEditForm } from './bookingMapping';
import { EditBooking } from './EditBooking';
import type { EditProps } from './EditFrame';
import { buildChange } from './buildChange';

/**
 * Shared by all tests of this file: its store feeds the rendered form, and its server holds the
 * bookings and logs the requests.
 */
const session = setUpSession();
/**
 * The mock shows nothing and answers nothing, so a question stays open until a test calls one of
 * its buttons.
 */
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();

type SavedBooking = ReturnType<typeof session.addBooking>;

// Clearing the calls matters because `submit` reads the last alert, and one test expects that
// there was none.
beforeEach(async () => {
  alert.mockClear();
  // Disable Google's address lookup, which would fill in the emptied city again.
  startGoogleServices({});
  // The same user as `customer_id` in `fullBooking`, so that the booking is the customer's own.
  await session.signIn(101);
});

/**
 * Spread into a booking, before or after the list loads, to make it one that an interpreter has
 * taken.
 */
const accepted = { status_id: 2, translator_id: 201 };
/**
 * Counted from today, so that the booking always lies ahead, whenever the tests run.
 */
const inThreeDays = dayjs().add(3, 'days').format('YYYY-MM-DD');

/** A booking with every field filled in. */
const fullBooking: Partial<SavedBooking> = {
  type: 'physical',
  due: `${inThreeDays} 10:00:00`,
  duration: 90,
  customer_id: 101,
  // Differs from the target language of new orders, to test that saving keeps it.
  to_language_id: 15,
  gender: 'female',
  // Customers can't choose level 5 ("senior"), but the booking must keep it when it is saved.
  translator_level_ids: [2, 5],
  countries: ['SY'],
  countries_required: true,
  time_slots: [{ date: inThreeDays, start_time: '13:00:00', end_time: '14:30:00' }] as never,
  address: 'Karl Johansgatan 27',
  city: 'Göteborg',
  instructions: 'Andra våningen',
  booker_name: 'Karin',
  staff_name: 'Bo',
  reference: '4B',
  additional_field: '7C',
  additional_field_label: 'Klass',
  notification_types: [
    { type: 'email', recipient: 'karin@example.com' },
    { type: 'email', recipient: 'bo@example.com' },
    { type: 'sms', recipient: '0701740605' },
  ],
  messages: { id: 900, message: 'Ring på klockan', files: [] },
};

/**
 * Opens the form from the list of bookings. `since` changes the booking after that list was loaded.
 */
const open = async (changes: Partial<SavedBooking>, since: Partial<SavedBooking> = {}) => {
  // `saved` is the server's own record, which later requests change; `before` is a deep copy that
  // keeps the original values for comparison.
  const saved = session.addBooking(changes);
  const before = structuredClone(saved);
  session.store.dispatch(bookings.actions.getMyBooking());
  await act(() => session.store.waitForAction('BOOKING_SET_MY_BOOKINGS'));
  const { normal } = session.store.getState().bookings.myBookings;
  const { id, type, status_id } = saved;
  // A booking that isn't in the normal list is opened with just its id, type and status, so the
  // form has to load the rest.
  const listed = normal.find((each) => each.id === id) ?? { id, type, status_id };
  // Comes after `listed` was taken from the store, so the list's record stays outdated while the
  // server already has the change.
  Object.assign(saved, since);
  // Puts the form's scene on top of the list, as navigation would. Tests read the params of this
  // scene again when they reopen the form.
  app.scenes.push(
    { key: 'subCustomerMyBooking' },
    { key: 'editBooking', params: { booking: listed } },
  );
  await render(<EditBooking booking={listed} />, session.store);
  // The Save button appears once the booking has loaded, so from here on the fields can be edited.
  await screen.findByRole('button', { name: get('SAVE') });
  return { saved, before };
};

/**
 * Takes the last match, because several buttons can share a name. It throws when there is none.
 */
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);

/** Submits the form, confirms the question, and waits for the message about the outcome. */
const submit = async () => {
  await press(get('SAVE'));
  // The last button of the question is the one that confirms it.
  const [, question, buttons] = alert.mock.lastCall!;
  expect(question).toBe(get('EDIT_BOOKING_CONFIRMATION'));
  await act(async () => {
    buttons!.at(-1)!.onPress!();
    // Waits for the outcome inside `act`, so that the state updates of the whole request are
    // handled. A message still open from an earlier attempt would end this wait at once, so tests
    // call `closeMessage` before they submit again.
    await until(() => app.scenes.at(-1)?.key === 'notificationModal');
  });
};
/**
 * Removes the message from the scenes as well as returning its text, which leaves the form's scene
 * on top again.
 */
const closeMessage = (): string => app.scenes.pop()!.params!.label;

/**
 * Submits and expects success: the details have taken the place of the form, with the message on
 * top. After a conflict the form's scene would still be there, and this would fail.
 */
const save = async () => {
  await submit();
  expect(app.scenes.map(({ key }) => key)).toEqual([
    'subCustomerMyBooking',
    'bookingDetails',
    'notificationModal',
  ]);
};

/**
 * Evens out what may differ between two equal bookings: the time of the last update is blanked,
 * and the recipients are sorted, so that their order doesn't count.
 */
const comparable = ({ notification_types: all, ...rest }: SavedBooking) => ({
  ...rest,
  // Treat null and "" as equal: both mean any gender.
  gender: rest.gender ?? '',
  updated_at: '',
  notification_types: [...all].sort((one, other) => one.recipient.localeCompare(other.recipient)),
});

const write = (text: string) =>
  fireEvent.changeText(screen.getByLabelText(get('MESSAGE_FOR_INTERPRETER')), text);

const numbers = ['0701740605', '0701740606'].map(
  (recipient) => ({ type: 'sms', recipient }) as const,
);

/**
 * `since` reaches the form when it loads the booking, though the list is older. `meanwhile`
 * doesn't reach it, so the form still holds the old values when it saves.
 */
type Changes = {
  /**
   * Changes that others saved after the list of bookings was loaded, but before the form opened.
   */
  since?: Partial<SavedBooking>;
  /** Changes that others save while the form is open. */
  meanwhile?: Partial<SavedBooking>;
};

// Each row holds a title, the booking and, optionally, the changes of others. Only the message is
// edited, so a row guards data that a trip through the form could lose: the 17 seconds in the
// start of an immediate booking, a duration of 26 hours, or a second mobile number.
test.each<[string, Partial<SavedBooking>, Changes?]>([
  ['with every field filled in', fullBooking],
  ['by phone', {}],
  ['over midnight', { due: `${inThreeDays} 23:30:00`, duration: 90 }],
  ['that lasts longer than a day', { duration: 26 * 60 }],
  [
    'that is immediate',
    { is_immediate: true, due: `${inThreeDays} 10:00:17`, translator_level_ids: [3] },
  ],
  ['that is confirmed by fax', { notification_types: [{ type: 'fax', recipient: '0313900605' }] }],
  ['that is confirmed to two mobile numbers', { notification_types: numbers }],
  [
    'to which a colleague adds a recipient',
    { notification_types: numbers },
    {
      meanwhile: {
        notification_types: [{ type: 'email', recipient: 'bo@example.com' }, ...numbers],
      },
    },
  ],
  [
    'on the customer’s own platform',
    { type: 'video_skype', video_booking: { id: 1, provider: 'zoom', url: 'https://zoom.us/j/1' } },
  ],
  [
    'at Clinic24, with a generated link',
    {
      type: 'video_skype',
      video_booking: { id: 1, provider: 'clinic', url: 'https://c24.example/1' },
    },
  ],
  [
    'whose alternative time was removed after the list had loaded',
    fullBooking,
    { since: { time_slots: [] } },
  ],
  [
    'that a colleague edits at the same time',
    fullBooking,
    { meanwhile: { address: 'Storgatan 1', reference: '5C' } },
  ],
])('saves only the edited message of a booking %s', async (_booking, booking, changes = {}) => {
  const { since, meanwhile } = changes;
  const { saved, before } = await open(booking, since);
  // Has to follow `open`: the form has read the booking by now and knows nothing of this change.
  Object.assign(saved, meanwhile);
  await write('Knacka');
  await save();
  // Later spreads win. With a colleague's edit, the expected reference is therefore '5C' and not
  // '4B', although the form still held '4B'.
  expect(comparable(saved)).toEqual({
    ...comparable({ ...before, ...since, ...meanwhile }),
    // Each save creates a new video room on the server, with another id.
    video_booking: before.video_booking && { ...before.video_booking, id: expect.any(Number) },
    messages: { id: expect.any(Number), message: 'Knacka', files: [] },
  });
});

test('reads the alternative times from `booking_time_slots` if `acceptable_booking_dates` is empty', async () => {
  const { saved } = await open(fullBooking);
  const booking = await BookingApi.getBookingById(saved.id);
  // `splice(0)` empties the first list in place and returns its entries, and `slice(1)` leaves out
  // the first of them. The one entry that remains has to turn up as the form's only alternative
  // time.
  booking.booking_time_slots = booking.acceptable_booking_dates!.splice(0).slice(1);
  expect(createEditForm(booking).get().time_slots).toHaveLength(1);
});

test('opens a booking in which the server sends `{}` or null instead of lists', async () => {
  const { id } = session.addBooking(fullBooking);
  const booking = await BookingApi.getBookingById(id);
  const lists = { acceptable_booking_dates: {}, specific_translators: {}, countries: null };
  // Replaces the server's answer for this booking. As the form is given only an id below, these
  // odd values can't be covered up by a list's record.
  session.server.respond(`/core/bookings/${id}?`, { data: { booking: { ...booking, ...lists } } });
  await render(<EditBooking booking={{ id } as Booking} />, session.store);
  await screen.findByRole('button', { name: get('SAVE') });
});

test('proposes new countries as "nice to have" if the server sends null for a booking without any', async () => {
  // The cast gets a null past the type, as the server can send one. The form has to turn it into
  // 0, since it would otherwise pass on a strictness that nobody chose.
  const { id } = session.addBooking({ countries: [], countries_required: null as never });
  const booking = await BookingApi.getBookingById(id);
  expect(createEditForm(booking).get().countries_required).toBe(0);
});

test('shows a concurrent change of the same field, and saves over it at the second attempt', async () => {
  const { saved } = await open(fullBooking);
  // The colleague changes the message, which the user edits too, and the start, which the user
  // leaves alone. Only the message is a conflict, so the text expected below doesn't name the new
  // time.
  const [messages, due] = [{ ...saved.messages!, message: 'Ring' }, `${inThreeDays} 11:00:00`];
  Object.assign(saved, { messages, due });
  await write('Knacka');
  await submit();
  const what = `${get('MESSAGE_FOR_INTERPRETER')}: Ring`;
  expect(closeMessage()).toBe(get('CHANGED_BY_OTHERS', { what }));
  // The first attempt only reads the booking and compares; nothing has been written when the
  // message appears.
  expect(session.requestLines('PUT')).toEqual([]);
  // Submitting again after the message counts as consent. The user's text replaces 'Ring', while
  // the colleague's start at 11:00 stays.
  await save();
  expect(saved).toMatchObject({ due, messages: { message: 'Knacka' } });
});

test('shows a colleague’s changes before saving, even if the form was reopened meanwhile', async () => {
  const { saved } = await open(fullBooking);
  await write('Knacka');
  await fireEvent.changeText(screen.getByLabelText(get('CITY')), 'Malmö');
  // The session expires. Before the user signs in again, a colleague changes the booking.
  const messages = { ...saved.messages!, message: 'Ring' };
  Object.assign(saved, { messages, address: 'Storgatan 1', reference: '5C' });
  // The booking in the scene's params is all that the reopened form receives. The new `key` makes
  // React mount it afresh, so no state of the old component can carry the edits over.
  const { booking } = app.scenes.at(-1)!.params as EditProps;
  await screen.rerender(<EditBooking key="reopened" booking={booking} />);
  await screen.findByDisplayValue('Knacka');
  await submit();
  // The `s` flag lets the dot match line breaks, as the message has a line for each topic.
  expect(closeMessage()).toMatch(/Storgatan 1.*Ring/s);
  expect(session.requestLines('PUT')).toEqual([]);
  // The result mixes both sides: the user's message and city, and the colleague's street and
  // reference.
  await save();
  expect(saved).toMatchObject({
    messages: { message: 'Knacka' },
    address: 'Storgatan 1',
    city: 'Malmö',
    reference: '5C',
  });
});

test('lists the discarded edits if an interpreter has accepted the booking meanwhile', async () => {
  // The list still shows the booking as accepted, but its interpreter has withdrawn.
  const { saved } = await open(
    { ...fullBooking, ...accepted },
    { status_id: 1, translator_id: null },
  );
  // Now an interpreter accepts after all, at another time and without alternatives. The copy in
  // `agreed` is what saving must not undo.
  Object.assign(saved, { ...accepted, due: `${inThreeDays} 13:00:00`, time_slots: [] });
  const agreed = structuredClone(saved);
  await fireEvent.changeText(screen.getByLabelText(get('CITY')), 'Malmö');
  await write('Knacka');
  await press(get('CLICK_ICON_TO_UPLOAD_DOCUMENT'));
  // The file has to exist on disk, because its content is read when the form uploads it. The
  // callback below plays the file picker.
  const uri = `${mockDevice.documents}/map.txt`;
  writeFileSync(fileURLToPath(uri), 'Turn left');
  await act(() => app.scenes.pop()!.params!.callback({ uri, name: 'map.txt', type: 'text/plain' }));
  await submit();
  expect(closeMessage()).toBe(get('ACCEPTED_MEANWHILE'));
  // The first attempt must leave the agreed booking untouched, including its message.
  expect(saved).toEqual(agreed);
  // The form's scene now carries new params with a new key. Rendering with them does what the
  // navigator would do: it replaces the form by one made from the accepted booking.
  const { key, ...params } = app.scenes.at(-1)!.params!;
  await screen.rerender(<EditBooking key={key} {...(params as EditProps)} />);
  await screen.findByRole('button', { name: /^Start time.*13:00/ });
  // An accepted booking by this rule no longer offers the city, so 'Malmö' can't be saved and has
  // to be named in the second message.
  expect(screen.queryByLabelText(get('CITY'))).toBeNull();
  expect(closeMessage()).toMatch(/no longer possible.*Malmö/s);
  // The message and its file can be changed even in an accepted booking, so they are saved.
  await save();
  expect(saved).toMatchObject({
    ...agreed,
    updated_at: expect.anything(),
    messages: { message: 'Knacka', files: [{ extension: 'txt' }] },
  });
});

test('keeps the new duration when the form of an accepted booking with alternative times is reopened', async () => {
  const day = dayjs().add(9, 'days').format('YYYY-MM-DD');
  const time_slots = [{ date: day, start_time: '13:00:00', end_time: '14:30:00' }] as never;
  const due = `${day} 10:00:00`;
  const { saved } = await open({ ...fullBooking, ...accepted, due, time_slots });
  await press(/^End time/);
  // Moves the end from 11:30 to 12:30. With the start at 10:00, the duration grows from 90 to 150
  // minutes.
  await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await fireEvent.press(screen.getByText(get('OK')));
  const [, question, buttons] = alert.mock.lastCall!;
  expect(question).toBe(get('CHANGE_IN_DURATION_WARNING'));
  // Confirming the warning sets the new duration and removes the alternative times in one step.
  await act(() => buttons!.at(-1)!.onPress!());

  const { booking } = app.scenes.at(-1)!.params as EditProps;
  // The mount under a new key has to bring back both changes; the booking on the server still has
  // 90 minutes and one alternative time.
  await screen.rerender(<EditBooking key="reopened" booking={booking} />);
  await screen.findByRole('button', { name: get('SAVE') });
  await save();
  expect(saved).toMatchObject({ duration: 150, time_slots: [] });
});

test('describes every field of a booking for the message about a conflict', async () => {
  const { saved } = await open(fullBooking);
  // The booking holds only the id of its language, so the list of languages has to be in the store
  // before a name can be shown.
  const languages = [{ id: saved.from_language_id, name: 'Arabic', language: 'Arabic' }];
  const languagesLoaded = { type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: languages } as const;
  await act(() => void session.store.dispatch(languagesLoaded));
  const booking = await BookingApi.getBookingById(saved.id);
  // Calls `buildChange` without a rendered save. Handing all of its `topics` back to `describe`
  // gives the full text, one line for each topic.
  const { describe, topics } = buildChange(bookingMapping, booking, createEditForm(booking))!;
  // Sorted, so that the order of the topics doesn't matter. The end of 11:30 is worked out from
  // the start at 10:00 and the 90 minutes.
  expect(describe(topics).split('\n').sort()).toEqual([
    'Booker Name: Karin',
    'Confirmation: karin@example.com, bo@example.com, 0701740605',
    `Date: ${inThreeDays} 10:00 - 11:30, ${inThreeDays} 13:00 - 14:30`,
    'End user: Bo',
    'Interpreter: Female, Authorised Interpreter',
    'Message for interpreter: Ring på klockan',
    'Reference: 4B, 7C',
    'Select language: Arabic, Syrian Arab Republic',
    'Type of booking: On-site, Karl Johansgatan 27, Göteborg, Andra våningen',
  ]);
});

test('clears the link when a meeting moves from Clinic24 to another platform', async () => {
  await open({
    status_id: 16,
    type: 'video_skype',
    video_booking: { id: 1, provider: 'clinic', url: 'https://c24.example/1' },
  });
  // Matches only the beginning, because the name of the row goes on after its title.
  await press(new RegExp(`^${get('VIDEO_APPLICATION').trim()}`));
  // Plays the picker: it closes its scene and reports the choice.
  await act(() => app.scenes.pop()!.params!.onFinish([{ id: 'zoom', name: 'Zoom' }]));
  // The form has removed the link that Clinic24 created, because it doesn't work in Zoom.
  expect(screen.getByLabelText(get('VIDEO_URL')).props.value).toBe('');
});

test('sends no request when a booking is saved without changes', async () => {
  await open(fullBooking);
  // Even without changes the user gets the usual message and lands on the details; only the
  // request is left out.
  await save();
  expect(session.requestLines('PUT')).toEqual([]);
});

test('saves the edited fields of a booking and keeps the others', async () => {
  const { saved, before } = await open(fullBooking);
  await write('Knacka');
  await press(/^Select language/);
  const { selectionsHandler } = app.scenes.pop()!.params!.pageParam;
  await act(() => selectionsHandler([{ id: 1, name: 'Albanska', language: 'Albanska' }]));
  await save();
  expect(comparable(saved)).toEqual({
    ...comparable(before),
    from_language_id: 1,
    // The countries belonged to the previous language, so they are removed.
    countries: [],
    countries_required: false,
    messages: { id: 900, message: 'Knacka', files: [] },
  });
});

test('keeps the selected countries when the user selects the same language again', async () => {
  const { saved } = await open(fullBooking);
  await press(/^Select language/);
  const { selectionsHandler } = app.scenes.pop()!.params!.pageParam;
  // The names are empty on purpose: the id alone has to decide whether the language is another
  // one, and with it whether the countries go.
  await act(() => selectionsHandler([{ id: saved.from_language_id, name: '', language: '' }]));
  await save();
  expect(saved.countries).toEqual(['SY']);
});

test('clears texts of a booking on the server when the user empties their fields', async () => {
  const { saved, before } = await open(fullBooking);
  await write('');
  // These texts are entries that show as buttons, and pressing one removes it. The message is a
  // plain field and is emptied by writing ''.
  for (const name of ['4B', 'Bo', 'Andra våningen'])
    await fireEvent.press(screen.getByRole('button', { name: new RegExp(name) }));
  await save();
  expect(comparable(saved)).toEqual({
    ...comparable(before),
    reference: '',
    staff_name: '',
    instructions: '',
    messages: null,
  });
});

/**
 * A booking without a city, so there is no previous one that could be kept for its street.
 */
const nowhere = { address: 'Storgatan 20', city: '' };

// Each row holds a title, changes to the booking, the typed address and the city expected. Going
// from number 27 to '29 B' in Karl Johansgatan keeps Göteborg, whereas 'Nygatan 1, Malmö' is
// another street and leaves the city empty.
test.each<[string, Partial<SavedBooking>, string, string]>([
  ['no city for a typed address in another town', {}, 'Nygatan 1, Malmö', ''],
  [
    'the previous city for a typed address in the same street',
    {},
    'Karl Johansgatan 29 B',
    'Göteborg',
  ],
  ['the previous city if only the floor was changed', {}, 'Karl Johansgatan 27, 2 tr', 'Göteborg'],
  ['no city for a street name that many towns have', nowhere, 'Storgatan 20, 2 tr', ''],
])('saves %s', async (_, own, address, city) => {
  // Turns the address lookup on again, which `beforeEach` had turned off, and points it at the
  // test server.
  startGoogleServices({
    key: 'key',
    devServerUrl: appSettingsFor(session.server.url).GOOGLE_API_PATH,
  });
  const { saved } = await open({ ...fullBooking, ...own, type: 'video_physical' });
  // Opening the form looks up its address. Typing starts after that request, so the lookup is
  // under way before the field changes.
  await act(() => until(() => session.requestLines('geocode').length > 0));
  const field = screen.getByLabelText(get('ENTER_OR_SELECT_ADDRESS'));
  // Types in two steps, the first letter and then the whole, so the field passes through a text
  // that resembles no address.
  for (const typed of [address.slice(0, 1), address]) await fireEvent.changeText(field, typed);
  await save();
  expect(saved).toMatchObject({ address, city });
});

test('keeps the city when the same address is selected again', async () => {
  startGoogleServices({
    key: 'key',
    devServerUrl: appSettingsFor(session.server.url).GOOGLE_API_PATH,
  });
  const place = { address: 'Stora Nygatan 31, 211 37 Malmö, Sverige', city: 'Malmö' };
  const { saved } = await open({ ...fullBooking, ...place, type: 'video_physical' });
  await fireEvent.changeText(screen.getByLabelText(get('ENTER_OR_SELECT_ADDRESS')), 'stora');
  await fireEvent.press(await screen.findByText(`${place.address} `));
  // One lookup comes from opening the form, so a second one shows that the selection was looked up
  // too.
  await act(() => until(() => session.requestLines('geocode').length > 1));
  await save();
  expect(saved).toMatchObject(place);
});

test('requires an address when an accepted phone call becomes a meeting on site', async () => {
  const due = dayjs().add(9, 'days').format('YYYY-MM-DD 10:00:00');
  const { saved } = await open({ ...accepted, due });
  await fireEvent.press(screen.getByRole('radio', { name: get('PHYSICAL') }));
  // Looked up after the type was changed, since the fields for the place depend on the type that
  // is chosen in the form.
  const address = screen.getByLabelText(get('ENTER_OR_SELECT_ADDRESS'));
  await fireEvent.changeText(address, 'Nygatan 1');
  await fireEvent.changeText(screen.getByLabelText(get('CITY')), 'Malmö');
  await save();
  expect(saved).toMatchObject({ type: 'physical', address: 'Nygatan 1', city: 'Malmö' });
});

// 26 hours from 10:00 end at 12:00 on the next day. Confirming that end must not shorten the
// booking to the two hours between 10:00 and 12:00.
test.each([
  ['Start time', 90],
  ['End time', 26 * 60],
])('keeps the duration when "%s" is confirmed without a change', async (row, duration) => {
  const { saved } = await open({ ...fullBooking, time_slots: [], duration });
  await press(new RegExp(`^${row}`));
  await fireEvent.press(screen.getByText(get('OK')));
  await save();
  expect(saved.duration).toBe(duration);
});

test('keeps the duration and the alternative times when the start is moved', async () => {
  const { saved } = await open(fullBooking);
  await press(/^Start time/);
  await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await fireEvent.press(screen.getByText(get('OK')));
  await save();
  // The end moves along with the start, from 11:30 to 12:30.
  expect(saved).toMatchObject({ due: `${inThreeDays} 11:00:00`, duration: 90 });
  expect(saved.time_slots).toHaveLength(1);
});

test('marks the missing fields of a booking instead of saving it', async () => {
  await open(fullBooking);
  await fireEvent.changeText(screen.getByLabelText(get('CITY')), '');
  await press(get('SAVE'));
  expect(screen.getByText(get('STILL_MISSING'))).toBeOnTheScreen();
  // The check comes before the question, so the user isn't asked to confirm a form that can't be
  // sent.
  expect(alert).not.toHaveBeenCalled();
});

// The two rows differ in when the interpreter accepted: already in the list, or only in the
// booking that the form loads. The lock has to follow the loaded one.
test.each([
  ['has accepted', accepted, {}],
  ['accepted after the list had loaded', {}, accepted],
])(
  'locks the fields of a booking shortly before its start if an interpreter %s',
  async (_when, before, since) => {
    const due = dayjs().add(3, 'hours').format('YYYY-MM-DD HH:mm:ss');
    await open({ ...fullBooking, time_slots: [], due, ...before }, since);
    await press(/^Select language/);
    // The press opens a message instead of the list of languages, and the message names the field
    // and the start.
    const { key, params } = app.scenes.pop()!;
    expect([key, params!.label]).toEqual([
      'notificationModal',
      get('DISABLED_DUETO_LATE_CANCEL', { time: due, fieldName: get('LANGUAGE') }),
    ]);
    // The text is refused as well, so the field keeps showing the stored message.
    await write('Knacka');
    expect(screen.getByLabelText(get('MESSAGE_FOR_INTERPRETER')).props.value).toBe(
      'Ring på klockan',
    );
  },
);

test.each([
  ['the booking', '/core/bookings/'],
  ['the late-cancellation rule', 'invoice-lcr'],
])('shows no Save button until %s has loaded', async (_record, path) => {
  const { id } = session.addBooking({ ...fullBooking, ...accepted });
  const listed = { id, type: 'physical', status_id: 1 } as Booking;
  // Fails a single request, so that REFRESH gets an answer. Until then the form would lack data it
  // needs, and saving has to be impossible.
  session.server.fail(path, 0, '', 1);
  await render(<EditBooking booking={listed} />, session.store);
  await screen.findByText(get('NETWORK_ERROR'));
  expect(screen.queryByRole('button', { name: get('SAVE') })).toBeNull();
  await press(get('REFRESH'));
  await screen.findByRole('button', { name: get('SAVE') });
});

// Unlike a network error, these answers are final: trying again wouldn't help, so the form opens
// without the rule.
test.each([403, 404, 422])(
  'opens the form to edit a booking if its late-cancellation rule returns status %i',
  async (status) => {
    session.server.fail('invoice-lcr', status);
    const { id } = session.addBooking({ ...fullBooking, ...accepted });
    await render(<EditBooking booking={{ id } as Booking} />, session.store);
    await screen.findByRole('button', { name: get('SAVE') });
  },
);

test('removes a file from the form at the second tap if the response to the first was lost', async () => {
  const file = { id: 9, name: 'Kallelse.pdf', path: 'files/kallelse', type: 'pdf' };
  const { saved } = await open({ messages: { id: 900, message: '', files: [file] } });
  const name = `${get('DELETE')}, ${get('ATTACHMENT')} 1`;
  // Presses the delete button of the file, confirms the question, and waits until `end` holds.
  const remove = async (end: () => unknown) => {
    await press(name);
    await act(async () => {
      alert.mock.calls.at(-1)![2]!.find(({ text }) => text === get('DELETE'))!.onPress!();
      await until(end);
    });
  };
  // The server deletes the file, but its answer never arrives, so the form shows an error and
  // keeps the file.
  session.server.dropResponses('/delete-file/', 1);
  await remove(() => app.scenes.at(-1)?.key === 'notificationModal');
  expect(saved.messages!.files).toEqual([]);
  // The file is already gone on the server this time, and the form has to take that as success and
  // remove its row.
  await remove(() => !screen.queryByRole('button', { name }));
});
