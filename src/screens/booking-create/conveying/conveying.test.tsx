/*
 * Exercises ordering, confirming and editing a conveyed message against a test session with its
 * own store and server data. Components are rendered with the session's store, and navigation is
 * observed through `app.scenes`, whose last entry is the scene in front. Tests often take a scene
 * off that list and call the handler in its parameters, in place of rendering the other screen.
 * Bookings returned by `session.addBooking` are changed directly to play the part of a colleague
 * or an interpreter.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { setUpSession, until } from '@/store/testing/session';
import { ConveyingServiceConfirmation } from '../confirmation/ConveyingServiceConfirmation';
import { ConveyingService, EditConveyingService } from './ConveyingService';
import { toMessageRequest, newMessage } from './message';

const session = setUpSession();
const somali = { id: 66, name: 'Somaliska', language: 'Somaliska' };
/**
 * Three days ahead keeps these messages clear of the limits for one that is due soon, which the
 * last test brings about with a single hour.
 */
const day = dayjs().add(3, 'days').format('YYYY-MM-DD');

// The reset comes last, so that scenes left by an earlier test or opened during sign-in don't
// count in the next test.
beforeEach(async () => {
  await session.signIn(101);
  session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: [somali] });
  app.reset();
});

/**
 * Several buttons may share a name, for instance when a picker lies over the form. The last match
 * is pressed, and the query throws if there is none.
 */
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const write = (key: TextKey, text: string) =>
  fireEvent.changeText(screen.getByLabelText(get(key)), text);
/**
 * Waiting happens inside `act`, so that state updates made meanwhile are applied before the test
 * goes on.
 */
const inFront = (key: string) => act(() => until(() => app.scenes.at(-1)?.key === key));

describe('ConveyingService', () => {
  const filled = () => {
    const form = newMessage();
    form.set({
      languageId: 66,
      conveyMessage: 'Bring your papers.',
      phoneNumber: '0701740607',
      dueDate: day,
      startTime: '10:30',
    });
    return form;
  };

  test('marks the missing fields when the customer orders a message', async () => {
    await render(<ConveyingService />, session.store);
    await press(get('BOOK'));
    // The five are language, message, date, time and phone number. Once language and message are
    // filled in, three remain.
    expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(5);
    await press(new RegExp(`^${get('LANGUAGE')}`));
    // Taking the scene off the list stands for closing the language picker, and its handler
    // delivers the choice as an array.
    await act(() => app.scenes.pop()!.params!.pageParam.selectionsHandler([somali]));
    screen.getByRole('button', { name: `${get('LANGUAGE')}, Somaliska` });
    await write('MESSAGE_TO_BE_CONVEYED', 'Bring your papers.');
    await press(get('BOOK'));
    expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(3);
    // An empty list shows that the second press was stopped by the missing fields and opened no
    // confirmation.
    expect(app.scenes).toEqual([]);
  });

  test('keeps the message to convey after an order, but clears the fields of the confirmation', async () => {
    // Returns the parameters of the confirmation scene, including the booking and the form object
    // that both screens share.
    const confirm = async () => {
      await press(get('BOOK'));
      await inFront('bookingConfirmation');
      return app.scenes.pop()!.params!;
    };
    await render(<ConveyingService />, session.store);
    const choose = async (language: object) => {
      await press(new RegExp(`^${get('LANGUAGE')}`));
      await act(() => app.scenes.pop()!.params!.pageParam.selectionsHandler([language]));
    };
    await choose(somali);
    await write('MESSAGE_TO_BE_CONVEYED', 'Bring your papers.');
    await write('PATIENT_PHONE', '0701740607');
    // The twelfth of next month is always in the future and exists in every month. English
    // formatting is used to match the labels of the calendar.
    const nextMonth = dayjs().add(1, 'month').date(12).locale('en');
    await press(new RegExp(`^${get('CONVEY_DATE')}`));
    await press(nextMonth.format('MMMM YYYY'));
    await press(nextMonth.format('dddd LL'));
    await press(new RegExp(`^${get('TIME')}`));
    await fireEvent.press(screen.getByText(get('OK')));

    const { booking, form } = await confirm();
    // Writes a field of the confirmation into the shared form, so that the later check for an
    // empty `message` proves that it was cleared.
    await act(() => form.set({ message: 'Anna hears badly' }));
    // The order is dispatched with the same booking object that was validated, which lets the
    // screen recognise it as its own.
    await act(() => void session.store.dispatch(bookings.actions.createBooking(booking)));
    await inFront('notificationModal');
    app.reset();
    // A language is chosen again before the second order, which must pass the same check for
    // missing fields.
    await choose({ id: 3 });
    const next = await confirm();
    // The two messages are different things: `convey.message` is the text to pass on and survives,
    // while the form's `message` belongs to the confirmation and is emptied.
    expect(next.booking.convey).toMatchObject({ message: 'Bring your papers.' });
    expect(next.form.get().message).toBe('');
  });

  test('sends all fields of an ordered message', () => {
    // The form holds "10:30" and the request "10:30:00". Empty instructions become null rather
    // than an empty text, and `expect.anything()` accepts any target language except null or
    // undefined.
    expect(toMessageRequest(filled().get())).toEqual({
      type: 'convey',
      is_immediate: 0,
      duration: 20,
      from_language_id: 66,
      to_language_id: expect.anything(),
      date: day,
      gender: '',
      translator_levels: [],
      time: '10:30:00',
      convey: {
        message: 'Bring your papers.',
        phone: '0701740607',
        email: '',
        additional_info: null,
      },
      convey_files: [],
    });
  });

  test.each([
    ['shows a field for files if CONVEYING_RESTRICTIONS is "false"', 1, 'false'],
    ['hides the field for files if CONVEYING_RESTRICTIONS is "true"', 0, 'true'],
    ['hides the field for files if CONVEYING_RESTRICTIONS is missing', 0, undefined],
  ])('%s', async (_title, fields, setting) => {
    const before = Config.CONVEYING_RESTRICTIONS;
    // The component reads the setting while rendering, so it must be in place before `render`.
    Config.CONVEYING_RESTRICTIONS = setting;
    await render(<ConveyingService />, session.store);
    expect(screen.queryAllByText(get('CLICK_ICON_TO_UPLOAD_DOCUMENT'))).toHaveLength(fields);
    Config.CONVEYING_RESTRICTIONS = before;
  });

  test.each([
    ['by e-mail', { type: 'email', recipient: 'karin@example.com' }, false],
    ['by fax if the customer has enabled fax', { type: 'fax', recipient: '0313900605' }, true],
  ])('sends the confirmation of a message %s', async (_type, recipient, enabled) => {
    const { userDetails } = session.store.getState().user;
    // Only `enabled` differs between the two cases. With false the confirmation goes by e-mail;
    // with true the default recipient of the fax type is used.
    const fax = { notification_type: 'fax', enabled, default_recipient: '0313900605' };
    session.store.dispatch({
      type: 'USER_SET_USER_DETAILS',
      userDetails: { ...userDetails!, customer_notification_types: [fax] },
    });
    const booking = toMessageRequest(filled().get());
    // The confirmation is rendered directly, so its scene is put on the list by hand.
    app.scenes.push({ key: 'conveyingServiceConfirmation' });
    const validationResponse = { status: 'warning', message: 'Few interpreters are free' };
    await render(
      <ConveyingServiceConfirmation booking={booking} validationResponse={validationResponse} />,
      session.store,
    );
    screen.getByText('Few interpreters are free');
    await press(get('BOOK'));
    await inFront('bookingDetails');
    const { convey, notification_types } = session.server.data.bookings.at(-1)!;
    expect(convey).toMatchObject({ message: 'Bring your papers.', phone: '0701740607' });
    // `toEqual` on the whole array also proves that no second recipient was added.
    expect(notification_types).toEqual([recipient]);
  });
});

describe('EditConveyingService', () => {
  const file = { id: 7, path: 'letter', type: 'pdf', name: 'letter.pdf' };
  // The changes are spread last and replace whole properties: a `convey` passed in takes the place
  // of the default one and isn't merged with it.
  const saved = (changes = {}) =>
    session.addBooking({
      type: 'convey',
      customer_id: 101,
      from_language_id: 66,
      due: `${day} 10:30:00`,
      duration: 30,
      reference: '4B',
      convey: {
        id: 9,
        message: 'Bring your papers.',
        phone: '0701740607',
        email: '',
        additional_info: 'Speak slowly',
        files: [file],
      } as never,
      notification_types: [
        { type: 'email', recipient: 'karin@example.com' },
        { type: 'sms', recipient: '0701740605' },
      ],
      ...changes,
    });
  // The screen gets just the id, type and status, as from a list, and must load the remaining
  // details itself. The list scene lies beneath the edit scene, so leaving the editor brings the
  // count of scenes back to one.
  const open = async ({ id, type, status_id }: ReturnType<typeof saved>) => {
    const booking = { id, type, status_id } as Booking;
    app.scenes.push(
      { key: 'subCustomerMyBooking' },
      { key: 'editConveyingService', params: { booking } },
    );
    await render(<EditConveyingService booking={booking} />, session.store);
  };

  test('saves only the edited field of a message, and keeps a colleague’s changes', async () => {
    const booking = saved();
    // The store contains the details of another booking, which must not appear in this form.
    session.store.dispatch({
      type: 'SET_BOOKING_DETAILS',
      payload: { id: 1, convey: { message: 'Somebody else’s' } } as never,
    });
    // The reply is held back to show that no form, and so no save button, appears before the right
    // booking has arrived.
    const respond = session.server.hold(`/bookings/${booking.id}`);
    await open(booking);
    expect(screen.queryByRole('button', { name: get('SAVE') })).toBeNull();
    respond();
    await screen.findByDisplayValue('Bring your papers.');
    // While the form is open, a colleague changes the message.
    booking.convey = { ...booking.convey!, message: 'Bring your passport.' };
    await write('PATIENT_PHONE', '0701740608');
    await press(get('SAVE'));
    await act(() => until(() => app.scenes.length === 1));
    // The phone number comes from this form and the message from the colleague. Had the form sent
    // its old text along, "Bring your papers." would have overwritten the newer message.
    expect(session.server.data.bookings.at(-1)).toMatchObject({
      due: `${day} 10:30:00`,
      duration: 30,
      reference: '4B',
      convey: {
        id: 9,
        message: 'Bring your passport.',
        phone: '0701740608',
        additional_info: 'Speak slowly',
        files: [file],
      },
      notification_types: booking.notification_types,
    });
  });

  test('keeps a corrected phone number when an interpreter accepts meanwhile', async () => {
    const booking = saved();
    await open(booking);
    await screen.findByDisplayValue('0701740607');
    await write('PATIENT_PHONE', '0701740608');
    // Alters the server's booking in place while the form still shows it as not accepted.
    Object.assign(booking, { status_id: 2, translator_id: 201 });
    await press(get('SAVE'));
    await inFront('notificationModal');
    expect(app.scenes.pop()!.params!.label).toBe(get('ACCEPTED_MEANWHILE'));
    const { key, booking: accepted } = app.scenes.at(-1)!.params!;
    // The new key mounts the editor afresh with the accepted booking. The number entered before
    // must still be there, so it has to survive outside the component.
    await screen.rerender(<EditConveyingService key={key} booking={accepted} />);
    await screen.findByDisplayValue('0701740608');
    await press(get('SAVE'));
    await act(() => until(() => booking.convey!.phone === '0701740608'));
  });

  test('shows no “null” if an older message has no instructions', async () => {
    // The instructions hold the text "null", not the value null, so a plain check for null would
    // let it through to the field.
    const convey = { id: 9, message: 'Hej', phone: '0701740607', additional_info: 'null' };
    await open(saved({ convey: convey as never }));
    await screen.findByDisplayValue('Hej');
    expect(screen.queryByDisplayValue('null')).toBeNull();
  });

  test("doesn't save a message without the fax number for its confirmation", async () => {
    await open(saved({ notification_types: [{ type: 'fax', recipient: '0313900605' }] }));
    await screen.findByDisplayValue('0313900605');
    await write('FAX', '');
    await press(get('SAVE'));
    screen.getByText(get('STILL_MISSING'));
    // With no PUT request recorded, the missing number stopped the save before it reached the
    // server.
    expect(session.requestLines('PUT')).toEqual([]);
    await press(get('CANCEL'));
    expect(app.scenes).toEqual([{ key: 'subCustomerMyBooking' }]);
  });

  test('lets the customer change only the phone number of a message that is due soon', async () => {
    // An hour from now, on a booking that already has an interpreter, is what puts most fields out
    // of reach.
    const due = dayjs().add(1, 'hour').format('YYYY-MM-DD HH:mm:00');
    await open(saved({ status_id: 2, translator_id: 202, due }));
    await screen.findByDisplayValue('Bring your papers.');
    await write('MESSAGE_TO_BE_CONVEYED', 'Something else');
    // Search all scenes for the warning: the details of a booking from an earlier test may open
    // after it.
    const messages = app.scenes.map(({ params }) => String(params?.label)).join();
    expect(messages).toContain(get('MESSAGE_TO_BE_CONVEYED'));
    // The field shows the stored text again, so the refused input didn't reach the form. The phone
    // number, by contrast, accepts its new value.
    screen.getByDisplayValue('Bring your papers.');
    await write('PATIENT_PHONE', '0701740608');
    screen.getByDisplayValue('0701740608');
    await write('REFERENCE', '5C');
    await fireEvent(screen.getByLabelText(get('REFERENCE')), 'submitEditing');
    expect(app.scenes.at(-1)!.params!.label).toContain(get('EMAIL'));
    // The old reference is still displayed and the new one appears nowhere; `queryByText` returns
    // null if nothing matches.
    expect([screen.queryByText(/4B/), screen.queryByText(/5C/)]).toEqual([expect.anything(), null]);
  });
});
