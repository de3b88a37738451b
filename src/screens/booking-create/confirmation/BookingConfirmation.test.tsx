import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { NotificationModal } from '@/components/overlays/NotificationModal';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { startGoogleServices } from '@/platform/googleServices';
import { bookings } from '@/store/bookings';
import type { AdvanceBooking, BookingOrder } from '@/store/bookings/forms';
import type { NotificationType } from '@/store/bookings/records';
import '@/store/testing/fastTimers';
import { setUpSession, until } from '@/store/testing/session';
import { appSettingsFor } from '../../../../dev-server';
import {
  createOrderForm,
  newOrder,
  type NewOrderFields,
  type NewOrderForm,
} from '../ordering/newOrder';
import { toOrderRequest } from '../ordering/orderRequest';
import { BookingConfirmation } from './BookingConfirmation';

const session = setUpSession();

const inTwoDays = dayjs().add(2, 'days').format('YYYY-MM-DD');
const order = (changes: Partial<BookingOrder> = {}): BookingOrder => ({
  type: 'phone',
  from_language_id: 3,
  to_language_id: 72,
  date: inTwoDays,
  time: '10:15:00',
  duration: 45,
  is_immediate: false,
  gender: '',
  translator_levels: [],
  ...changes,
});

type Opened = { advanceBooking?: AdvanceBooking; form?: NewOrderForm };

let returnToScreen = () => {};
const navigation = {
  isFocused: () => true,
  addListener(_focus: string, listener: () => void) {
    returnToScreen = listener;
    return () => {};
  },
} as any;

/** Validates an order, and renders the confirmation that opens. */
const open = async (changes: Partial<BookingOrder> = {}, more: Opened = {}) => {
  app.scenes.push({ key: 'subCustomerBooking' });
  const { advanceBooking, form } = more;
  const draft = { data: order(changes), form };
  session.store.dispatch(bookings.actions.validateBooking(draft, advanceBooking));
  await until(() => app.scenes.at(-1)!.key === 'bookingConfirmation');
  await render(
    <NavigationContext value={navigation}>
      <BookingConfirmation {...(app.scenes.at(-1)!.params as any)} />
    </NavigationContext>,
    session.store,
  );
};

const field = (name: string) => screen.getByLabelText(name);
const type = (name: string, text: string) => fireEvent.changeText(field(name), text);
const answer = (name: string, index = 0) =>
  fireEvent.press(screen.getAllByRole('radio', { name })[index]);
const create = () =>
  fireEvent.press(screen.getByRole('button', { name: get('CREATE_NEW_BOOKING') }));
/** Waits for the message about the outcome of the order, closes it and returns its params. */
const message = async () => {
  await act(() => until(() => app.scenes.at(-1)!.key === 'notificationModal'));
  return app.scenes.pop()!.params!;
};
const expectSuccess = async () => expect((await message()).notificationType).toBe('success');
const savedBooking = () => session.server.data.bookings.at(-1)!;

beforeEach(() => {
  startGoogleServices({
    key: 'key',
    devServerUrl: appSettingsFor(session.server.url).GOOGLE_API_PATH,
  });
  return session.signIn(101);
});

test('places a phone booking with one tap, with prefilled booker and recipient', async () => {
  await open({ time_slots: [{ date: inTwoDays, start_time: '13:15', end_time: '14:00' }] });
  screen.getByText(/13:15 – 14:00$/);
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({
    type: 'phone',
    due: `${inTwoDays} 10:15:00`,
    booker_name: 'Karin Ekström',
    address: '',
    city: '',
    instructions: '',
    notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
  });
});

test('reads out the whole message about a new booking, and its number digit by digit', async () => {
  await open({ is_immediate: true });
  await create();
  await render(<NotificationModal {...await message()} />, session.store);
  const number = [...String(savedBooking().id)].join(',');
  const notice = get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER');
  expect(screen.getByLabelText(new RegExp(`${get('BOK_NR')}: ${number} .*${notice}`))).toBeTruthy();
});

test('sends the confirmation to the latest valid recipient that the server suggests', async () => {
  const fills = [
    { email: 'bo@klinik.example' },
    { email: 'eva@klinik.example', reference: 7 },
    null,
    4,
  ];
  session.server.respond('/validate', { confirmation_fills: fills }, 1);
  await open();
  await create();
  await expectSuccess();
  expect(savedBooking().notification_types).toEqual([
    { type: 'email', recipient: 'eva@klinik.example' },
  ]);
});

test('updates a prefilled address when the profile changes, but keeps typed text', async () => {
  const { customer_data } = session.server.data.people.find(({ id }) => id === 101)!;
  customer_data!.address = 'Nya gatan 9';
  await open({ type: 'physical' });
  expect(field(get('ENTER_OR_SELECT_ADDRESS')).props.value).toBe('Nya gatan 9');
  await type(get('CITY'), 'Mölndal');
  // Reload the profile, as happens when the customer returns to the app.
  Object.assign(customer_data!, { address: 'Storgatan 1', city: 'Lund' });
  session.store.dispatch({ type: 'USER_GET_USER_DETAILS' });
  await screen.findByDisplayValue('Storgatan 1');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ address: 'Storgatan 1', city: 'Mölndal' });
});

test('asks for the city of a selected address if it hasn’t loaded yet', async () => {
  await open({ type: 'physical' });
  await fireEvent.changeText(field(get('ENTER_OR_SELECT_ADDRESS')), 'stora');
  const address = 'Stora Nygatan 31, 211 37 Malmö, Sverige';
  const suggestion = await screen.findByText(`${address} `);
  session.server.hold('geocode');
  await fireEvent.press(suggestion);
  await create();
  // The city of the previous address must not be sent with the new address.
  screen.getByText(get('STILL_MISSING'));
  await type(get('CITY'), 'Malmö');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ address, city: 'Malmö' });
});

test('sends an on-site order only once it has an address', async () => {
  await open({ type: 'physical' });
  await type(get('ENTER_OR_SELECT_ADDRESS'), '');
  await type(get('CITY'), 'Göteborg');
  await create();
  screen.getByText(get('STILL_MISSING'));
  await type(get('ENTER_OR_SELECT_ADDRESS'), 'Vaksalagatan 15');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ address: 'Vaksalagatan 15' });
});

test('orders an interpreter to the customer’s own address without a city', async () => {
  session.server.data.people.find(({ id }) => id === 101)!.customer_data!.city = '';
  startGoogleServices({});
  await open({ type: 'physical' });
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ city: '' });
});

const [own, selected] = [
  'Karl Johansgatan 27, 414 59 Göteborg',
  'Drottninggatan 71, 111 36 Stockholm, Sverige',
];

test.each([
  ['removes the city', own, 'Vaksalagatan 15', ''],
  ['removes the city', selected, 'Linnégatan 42', ''],
  ['keeps the city', own, own.replace('27', '29'), 'Göteborg'],
  ['keeps the city', selected, selected.replace('71', '73 B'), 'Stockholm'],
  ['keeps the city', selected, 'Drottninggatan 71', 'Stockholm'],
  ['keeps the city', selected, selected.replace('71', '71, 3 tr'), 'Stockholm'],
])('%s when "%s" is changed to "%s"', async (_, previous, address, city) => {
  await open({ type: 'physical' });
  const addressField = field(get('ENTER_OR_SELECT_ADDRESS'));
  if (previous === selected) {
    await fireEvent.changeText(addressField, 'Drottninggatan');
    await fireEvent.press(await screen.findByText(`${selected} `));
    await screen.findByDisplayValue('Stockholm');
  }
  for (const typed of [address[0], address]) await fireEvent.changeText(addressField, typed);
  expect(field(get('CITY'))).toHaveDisplayValue(city);
});

test('keeps a typed city when the address is corrected', async () => {
  await open({ type: 'physical' });
  await type(get('ENTER_OR_SELECT_ADDRESS'), 'Vaksalagatan 15');
  // The same city as in the profile, which was removed with the prefilled address.
  await type(get('CITY'), 'Göteborg');
  await type(get('ENTER_OR_SELECT_ADDRESS'), 'Vaksalagatan 17');
  expect(field(get('CITY'))).toHaveDisplayValue('Göteborg');
});

test('hides the instructions to the customer’s own building while another address is entered', async () => {
  const { customer_data } = session.store.getState().user.userDetails!;
  const { address, address_2: instructions } = customer_data!;
  await open({ type: 'physical' });
  screen.getByText(instructions!);
  await type(get('ENTER_OR_SELECT_ADDRESS'), 'Nygatan 1');
  expect(screen.queryByText(instructions!)).toBeNull();
  await type(get('ENTER_OR_SELECT_ADDRESS'), address!);
  screen.getByText(instructions!);
});

test('prefills no entrance instructions for an order at another address', async () => {
  const form = createOrderForm(newOrder('normal', { address: 'Nygatan 1' }));
  await open({ type: 'physical' }, { form });
  await type(get('CITY'), 'Uppsala');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ address: 'Nygatan 1', instructions: '' });
});

test('requires the additional fields of the customer’s contract', async () => {
  await session.signIn(103);
  await open();
  await create();
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  await type('Klass', '7C');
  // Don't press Enter after the reference: the form must also send text that isn't a tag yet.
  await type(get('REFERENCE'), '4B');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({
    reference: '4B',
    additional_field: '7C',
    additional_field_label: 'Klass',
  });
});

test('sends special characters in an order unchanged', async () => {
  await session.signIn(103);
  await open({ type: 'physical' });
  const texts = {
    address: [get('ENTER_OR_SELECT_ADDRESS'), 'Ö’Briens gränd 0 "B", 3 tr'],
    city: [get('CITY'), 'Åre'],
    instructions: [get('ADDRESS_DETAILS'), 'Kod #0007*, 50 % 🚪'],
    reference: [get('REFERENCE'), '007'],
    additional_field: ['Klass', '0'],
    booker_name: [get('BOOKER_NAME'), 'Ö\'Brien, "Bo"'],
    staff_name: [get('STAFF_NAME'), '0'],
    client_phone: [get('CLIENT_PHONE'), '+46 (0)70-174 06 05'],
    message: [get('MESSAGE_FOR_INTERPRETER'), '<b>Ring</b> & "vänta"\n\\ {{name}} ٣٤'],
  };
  for (const [name, text] of Object.values(texts)) await type(name, text);
  await answer(get('NO'));
  await create();
  await expectSuccess();
  const { messages, ...record } = savedBooking();
  expect({ ...record, message: messages!.message }).toMatchObject(
    Object.fromEntries(Object.entries(texts).map(([field, [, text]]) => [field, text])),
  );
});

test('doesn’t send the order while an e-mail address is incomplete', async () => {
  await open();
  await type(get('EMAIL'), 'bo@klinik');
  await create();
  expect(screen.getByText(get('INVALID_EMAIL_ADDRESS'))).toBeOnTheScreen();
  expect(session.requestLines('POST').filter((request) => request.endsWith('/bookings'))).toEqual(
    [],
  );
  await type(get('EMAIL'), 'bo@klinik.example');
  await create();
  await expectSuccess();
  expect(savedBooking().notification_types.map(({ recipient }) => recipient)).toEqual([
    'karin@example.com',
    'bo@klinik.example',
  ]);
});

test('names the chosen interpreter level in a question as soon as the levels have loaded', async () => {
  const question = (selected: string) => get('BSP_ACCEPT_OTHER_INTERPRETER_LEVELS', { selected });
  const respond = session.server.hold('/translator-levels');
  const translator_shortages = { specific_translator: true };
  session.server.respond('/validate', { translator_shortages }, 1);
  await open({ translator_levels: [2] });
  screen.getByText(question(get('INTERPRETER_LEVELS')), { exact: false });
  respond();
  await screen.findByText(question('Authorised Interpreter'), { exact: false });
});

test('asks which alternatives the customer accepts when few interpreters are available', async () => {
  await open({ type: 'physical', from_language_id: 66 });
  await create();
  await answer(get('BSP_ACCEPT_PHONE_BUT_PREFER_PHYSICAL'));
  await answer(get('YES'));
  await answer(get('NO'), 2);
  await create();
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(1);
  await fireEvent.press(screen.getByRole('button', { name: new RegExp(`^${get('LANGUAGE')}`) }));
  const { selectionsHandler } = app.scenes.pop()!.params!.pageParam;
  await act(() => selectionsHandler([{ id: 3, name: 'Arabiska', language: 'Arabiska' }]));
  const { address, city } = session.store.getState().user.userDetails!.customer_data!;
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ type: 'physical', address, city });
  const { body } = session
    .requests('/core/bookings')
    .find(({ path }) => path.endsWith('/bookings'))!;
  expect(body).toMatchObject({
    alternative_languages: [3],
    fallback_type: 'phone',
    booking_specific_preference: {
      was_asked_physical: true,
      physical: 'accept_phone_but_prefer_physical',
      was_asked_alternative_language: true,
      was_asked_travel_time: true,
      travel_time: false,
      was_asked_gender: false,
      country: false,
      was_asked_country: 1,
    },
  });
});

test.each([
  ['is rejected', 422, { data: { address: ['No such place.'] } }, 'No such place.'],
  ['gets no response', 0, '', get('NETWORK_ERROR')],
])(
  'shows an error when an order %s, and lets the customer send it again',
  async (_outcome, status, body, label) => {
    await open();
    await type(get('MESSAGE_FOR_INTERPRETER'), 'Ring på klockan');
    session.server.fail(/POST .*\/core\/bookings$/, status, body, 1);
    await create();
    expect((await message()).label).toBe(label);
    expect(field(get('MESSAGE_FOR_INTERPRETER')).props.value).toBe('Ring på klockan');
    await create();
    await expectSuccess();
    expect(savedBooking().messages!.message).toBe('Ring på klockan');
  },
);

test('keeps the fields of the confirmation when the user goes back to change the order', async () => {
  const form = createOrderForm(newOrder('normal'));
  await open({}, { form });
  await type(get('MESSAGE_FOR_INTERPRETER'), 'Ring på klockan');
  await screen.unmount();
  await open({ type: 'physical' }, { form });
  expect(field(get('MESSAGE_FOR_INTERPRETER')).props.value).toBe('Ring på klockan');
  expect(field(get('CITY')).props.value).toBe('Göteborg');
  await create();
  await expectSuccess();
  expect(savedBooking().booker_name).toBe('Karin Ekström');
});

test('sends no Zoom link after the customer has switched the video booking to Clinic24', async () => {
  const choose = async (id: string) => {
    await fireEvent.press(
      screen.getByRole('button', { name: new RegExp(`^${get('VIDEO_APPLICATION').trim()}`) }),
    );
    await act(() => app.scenes.pop()!.params!.onFinish([{ id, name: id }]));
  };
  await open({ type: 'video_skype' });
  await create();
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  await choose('zoom');
  await type(get('VIDEO_URL'), ' https://zoom.us/j/1 ');
  await choose('clinic');
  await create();
  await expectSuccess();
  expect(savedBooking().video_booking).toMatchObject({ provider: 'clinic', url: '' });
});

test('keeps the recipients, place and files of a copied booking', async () => {
  const confirmation: NotificationType[] = [
    { type: 'email', recipient: 'a@klinik.example' },
    { type: 'email', recipient: 'b@klinik.example' },
  ];
  const { key } = session.server.data.files.find(({ content }) => content)!;
  const files = [{ id: 7, name: 'map.pdf', path: key }];
  const prefills = { confirmation, files, address: 'Nygatan 1', city: 'Malmö', staffName: 'Bo' };
  await open({ type: 'physical' }, { form: createOrderForm(newOrder('normal', prefills)) });
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({
    notification_types: confirmation,
    address: 'Nygatan 1',
    city: 'Malmö',
    staff_name: 'Bo',
    messages: { files: [{ name: 'map.pdf', path: key }] },
  });
});

test('looks up the missing city of a copied address', async () => {
  const address = 'Stora Nygatan 31, 211 37 Malmö, Sverige';
  await open({ type: 'physical' }, { form: createOrderForm(newOrder('normal', { address })) });
  await screen.findByDisplayValue('Malmö');
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ address, city: 'Malmö' });
});

test('offers confirmation by e-mail when a copied booking asks for an unavailable fax', async () => {
  // The copied booking asks for a fax without a number, and fax is switched off for the customer.
  const confirmation = [{ type: 'fax', recipient: null }] as never;
  await open({}, { form: createOrderForm(newOrder('normal', { confirmation })) });
  await create();
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(1);
  await answer(get('EMAIL'));
  await create();
  await expectSuccess();
  expect(savedBooking().notification_types).toEqual([
    { type: 'email', recipient: 'karin@example.com' },
  ]);
});

test('blocks Back while the order is being sent', async () => {
  await open();
  const respond = session.server.hold('POST /api/v3/core/bookings');
  await create();
  await fireEvent.press(screen.getByRole('button', { name: /back/i }));
  expect(app.scenes.at(-1)!.key).toBe('bookingConfirmation');
  respond();
  await expectSuccess();
});

describe('orders that are confirmed again while they are being sent', () => {
  const post = /^POST .*\/core\/bookings$/;
  const sentCount = () =>
    session.server.requests().filter(({ method, path }) => post.test(`${method} ${path}`)).length;

  /**
   * Sends an order, leaves, edits its form, and confirms it again before the server has responded.
   */
  const confirmTwice = async (changes: Partial<NewOrderFields>) => {
    const language = { id: 3, name: 'Arabiska', language: 'Arabiska' };
    const form = createOrderForm(newOrder('normal', { language }));
    const confirm = async () => {
      await open(toOrderRequest(form.get()), { form });
      await create();
    };
    const respond = session.server.hold(post);
    await confirm();
    await act(() => until(() => sentCount() === 1));
    await screen.unmount();
    form.set(changes);
    await confirm();
    respond();
    await expectSuccess();
  };

  test('sends an order only once if it is confirmed again while it is being sent', async () => {
    await confirmTwice({});
    await act(() => returnToScreen());
    expect(sentCount()).toBe(1);
    expect(app.scenes.at(-1)!.key).not.toBe('bookingConfirmation');
  });

  test('sends both orders if the customer changes the first while it is being sent', async () => {
    await confirmTwice({ languageId: 1 });
    expect(sentCount()).toBe(2);
  });
});

test('closes the order confirmation when the user returns to it after the order was placed', async () => {
  await open();
  // The price quotation is open below the confirmation. It must close as well: accepting the price
  // again would place a second order.
  app.scenes.splice(-1, 0, { key: 'priceQuotation' });
  const respond = session.server.hold(/POST .*\/core\/bookings$/);
  await create();
  app.scenes.push({ key: 'bookingDetails' });
  respond();
  await expectSuccess();
  app.scenes.pop();
  expect(app.scenes.at(-1)!.key).toBe('bookingConfirmation');
  await act(() => returnToScreen());
  expect(app.scenes.at(-1)!.key).toBe('subCustomerBooking');
});

test('collects the first of several orders, and sends all with the last one', async () => {
  const callback = { clearNormalBookingStates: jest.fn(), clearState: jest.fn() };
  const before = session.server.data.bookings.length;
  await open({}, { advanceBooking: { isAdd: true, isMultiple: true, callback } });
  // Simulate a double tap: the order must be added only once.
  const add = screen.getByRole('button', { name: 'Add' });
  for (const _tap of [1, 2]) await fireEvent.press(add);
  expect(app.scenes.at(-1)!.key).toBe('subCustomerBooking');
  expect(callback.clearNormalBookingStates).toHaveBeenCalledTimes(1);
  expect(session.server.data.bookings).toHaveLength(before);
  await screen.unmount();

  const advanceBooking = { isMultiple: true, isSameTranslator: true, callback };
  await open({ time: '13:00:00' }, { advanceBooking });
  await create();
  await expectSuccess();
  expect(session.server.data.bookings.slice(before)).toMatchObject([
    { due: `${inTwoDays} 10:15:00`, same_translator: true },
    { due: `${inTwoDays} 13:00:00`, same_translator: true },
  ]);
  expect(callback.clearState).toHaveBeenCalledTimes(1);
});

test('orders a series on the dates that the validation has returned', async () => {
  const before = session.server.data.bookings.length;
  const [today, ...days] = [0, 2, 3].map((ahead) =>
    dayjs().add(ahead, 'days').format('YYYY-MM-DD'),
  );
  const time_slots = [{ date: today, start_time: '12:00', end_time: '12:45' }];
  await open(
    {
      date: today,
      repeat_frequency: 'daily',
      start_on_date: days[0],
      end_on_date: days[1],
      time_slots,
    },
    { advanceBooking: { isRecurring: true } },
  );
  const [first, last] = days.map((day) => dayjs(day).locale('en').format('ddd D MMM'));
  expect(screen.getByText(`${first} – ${last} (2), 10:15 – 11:00`)).toBeOnTheScreen();
  expect(screen.getByText(new RegExp(`${first}, 12:00 – 12:45`))).toBeOnTheScreen();
  await create();
  await expectSuccess();
  expect(session.server.data.bookings.slice(before).map(({ due }) => due.slice(0, 10))).toEqual(
    days,
  );
});

test('clears the form for a translation only after its order has succeeded', async () => {
  const clearTextTransState = jest.fn();
  const text: Partial<BookingOrder> = {
    type: 'text_translation',
    to_language_id: undefined,
    toLanguages: [{ id: 72, name: 'Svenska' }],
    time: '23:59:00',
    duration: 10,
    message: 'Tack',
    additional_text: 'مرحبا',
    is_asking_price: 1,
  };
  await open(text, { advanceBooking: { clearTextTransState } });
  expect(screen.getByText(/, 23:59$/)).toBeOnTheScreen();
  session.server.fail(/POST .*\/core\/bookings$/, 422, 'No', 1);
  await create();
  expect((await message()).notificationType).toBe('warning');
  expect(clearTextTransState).not.toHaveBeenCalled();
  await create();
  await expectSuccess();
  expect(clearTextTransState).toHaveBeenCalledTimes(1);
  expect(savedBooking()).toMatchObject({ type: 'text_translation', to_language_id: 72 });
});

test('shows a single time, not a period, as the deadline of a message', async () => {
  const convey = { message: 'Ny tid', phone: '0701740605' };
  await open({ type: 'convey', time: '15:30:00', duration: 20, convey });
  expect(screen.getByText(/, 15:30$/)).toBeOnTheScreen();
  await create();
  await expectSuccess();
  expect(savedBooking()).toMatchObject({ type: 'convey', due: `${inTwoDays} 15:30:00` });
});

const arabicText: Partial<BookingOrder> = {
  type: 'text_translation',
  to_language_id: undefined,
  fromLanguage: { id: 3, name: 'Arabiska' },
  toLanguages: [
    { id: 72, name: 'Svenska' },
    { id: 15, name: 'Engelska' },
  ],
  time: '23:59:00',
  is_auto_price_enabled: true,
  is_stamped: 1,
};

test('shows the price of a translation only if the customer has accepted it', async () => {
  const cost_estimation = { text_translation_fee: 190, express_fee: 95, total_price: 285 };
  const additional_text = 'en två  tre\nfyra '.repeat(25);
  const toLanguages = arabicText.toLanguages!.map((each) => ({ ...each, cost_estimation }));
  await open({ ...arabicText, additional_text, toLanguages });
  for (const figure of ['570 kr', '100']) expect(screen.getByText(figure)).toBeOnTheScreen();

  await screen.unmount();
  await open({ ...arabicText, additional_text });
  expect(screen.queryByText(get('PRICE_QUOTE'))).toBeNull();
  expect(session.requestLines('invoice-preview')).toEqual([]);
});

test('says only after the order that the request for a quotation was received', async () => {
  await open({ ...arabicText, is_asking_price: 1, additional_text: 'Hej' });
  screen.getByText(get('QUOTE_AFTER_ORDER'));
  expect(screen.queryByText(get('TOTAL_ESTIMATED_PRICE'))).toBeNull();
  await create();
  const { label } = await message();
  expect(label).toContain(get('THANK_YOU_FOR_REQUESTING_PRICE_QUOTE_ESTIMATION'));
});
