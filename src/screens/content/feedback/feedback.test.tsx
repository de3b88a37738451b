import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayOf } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { AlertButton } from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { setUpSession } from '@/store/testing/session';
import { FeedbackBlock, ProfileTranslatorBlock } from './Blocking';
import { Feedback } from './Feedback';
import { FeedbackReminder } from './FeedbackReminder';
import { FeedbackNotificationModal } from './GoodRating';
import { Feedbacks, FeedbackView } from './Received';
import { Statistics } from './Statistics';

const [KARIN, SAMIRA, YUSUF] = [101, 201, 202];

const session = setUpSession();
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
const tick = (key: TextKey) => fireEvent.press(screen.getByRole('checkbox', { name: get(key) }));
const rate = (stars: number) => fireEvent.press(screen.getByRole('radio', { name: `${stars}/5` }));
const comment = () => screen.getByLabelText(get('OTHER_COMMENTS'));
const sent = (path: string) =>
  session.requests(`POST /api/v3/core/${path}`).map(({ body }) => body);

/** A meeting that is over, as its list has it. */
const met = async (): Promise<Booking> => {
  const { id } = session.addBooking({
    status_id: 4,
    customer_id: KARIN,
    translator_id: SAMIRA,
    due: '2026-05-04 10:00:00',
  });
  return BookingApi.getBookingById(id);
};

const open = async (user: number, rating?: number) => {
  await session.signIn(user);
  const booking = await met();
  app.scenes.push({ key: 'feedback', params: { booking } });
  await render(<Feedback booking={booking} rating={rating} />, session.store);
  await waitFor(() => expect(screen.queryByLabelText(get('LOADING'))).toBeNull());
  return booking;
};

let dialogs: { text: string; buttons: AlertButton[]; onLeft?: () => void }[];
beforeEach(() => {
  Config.BLOCK_UNBLOCK_TRANSLATOR = 'true';
  dialogs = [];
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons = [], onLeft) => {
    const cancel = buttons.find(({ style }) => style === 'cancel');
    dialogs.push({ text, buttons, onLeft: onLeft ?? cancel?.onPress });
  });
});
const answer = (key: TextKey) =>
  act(() =>
    dialogs
      .at(-1)!
      .buttons.find(({ text }) => text === get(key))!
      .onPress?.(),
  );

describe('the form', () => {
  test('a customer says what was wrong, and wants no more of that interpreter', async () => {
    const { id } = await open(KARIN);
    expect(screen.getByRole('heading', { name: 'Samira Haddad' })).toBeTruthy();
    await tick('FRIENDLY');
    await tick('PROFESSIONAL');
    const both = `${get('FRIENDLY')}\n${get('PROFESSIONAL')}`;
    expect(comment().props.value).toBe(both);

    // The reasons go with the stars that they belong to; what stands in the comment stays.
    await rate(2);
    expect(screen.queryByText(get('FRIENDLY'))).toBeNull();
    expect(comment().props.value).toBe(both);
    await fireEvent.changeText(comment(), ' ');
    await press('SEND');
    expect([dialogs.pop()?.text, sent('bookings')]).toEqual([get('BELOW_3_STAR'), []]);

    await tick('LATE');
    await rate(1);
    await tick('YES_BLOCK');
    await press('SEND');
    await waitUntil(() => !app.scenes.length);
    expect(sent('bookings')).toEqual([
      {
        review_to_id: SAMIRA,
        booking_id: id,
        rating: 1,
        comment: get('LATE'),
        created_via: 'qm-mobile-ios',
      },
    ]);
    expect(sent('blacklisted-users')).toEqual([{ user_id: KARIN, translator_id: SAMIRA }]);
  });

  test('a block that no longer stands on the screen, or that the edition lacks, is not sent', async () => {
    await open(KARIN, 2);
    await tick('YES_BLOCK');
    await rate(3);
    expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
    await press('SEND');
    await waitUntil(() => !app.scenes.length);
    Config.BLOCK_UNBLOCK_TRANSLATOR = 'false';
    await screen.unmount();
    await open(KARIN, 1);
    expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
    expect(sent('blacklisted-users')).toEqual([]);
  });

  test('after a refused block only that is left to decide, and the feedback is not given twice', async () => {
    session.server.fail('blacklisted-users', 422, { message: 'Not now' }, 1);
    await open(KARIN, 2);
    await tick('LATE');
    await tick('YES_BLOCK');
    await press('SEND');
    await waitUntil(() => screen.queryByText(get('FEEDBACK_SUCCESS')));
    expect(screen.queryByRole('radio')).toBeNull();
    expect(screen.queryByText(get('LATE'))).toBeNull();

    await tick('NO_DONT_BLOCK');
    await press('SEND');
    await waitUntil(() => !app.scenes.some(({ key }) => key === 'feedback'));
    expect([sent('bookings').length, sent('blacklisted-users').length]).toEqual([1, 1]);
  });

  test('an interpreter reports a booking as not used only once that is confirmed', async () => {
    const { id } = await open(SAMIRA, 1);
    expect(screen.getByRole('heading', { name: 'Karin Ekström' })).toBeTruthy();
    expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
    await tick('CUSTOMER_DID_NOT_USE');
    await answer('OK');
    await answer('CANCEL');
    expect(screen.getByRole('checkbox', { name: get('CUSTOMER_DID_NOT_USE') })).not.toBeChecked();
    expect(comment().props.value).toBe(get('CUSTOMER_DID_NOT_USE'));

    // Android has room for one message: the next takes the first away before the question comes.
    await tick('CUSTOMER_DID_NOT_USE');
    await act(() => dialogs.at(-1)!.onLeft!());
    expect(screen.getByRole('checkbox', { name: get('CUSTOMER_DID_NOT_USE') })).not.toBeChecked();

    await tick('CUSTOMER_DID_NOT_USE');
    await answer('OK');
    await answer('OK');
    await press('SEND');
    await waitUntil(() => !app.scenes.length);
    expect(sent('bookings')[0]).toMatchObject({ review_to_id: KARIN, rating: 1 });
    expect(session.requestLines('POST').at(-1)).toBe(`POST /core/bookings/${id}/invalidate`);
  });

  test('whoever was there is rated, not the interpreter whom the list still names', async () => {
    await session.signIn(KARIN);
    const booking = await met();
    session.server.data.bookings.find(({ id }) => id === booking.id)!.translator_id = YUSUF;
    session.server.fail(`GET /api/v3/core/bookings/${booking.id}`, 500, {}, 1);
    app.scenes.push({ key: 'feedback', params: { booking } });
    await render(<Feedback booking={booking} />, session.store);
    await screen.findByRole('alert');
    await press('SEND');
    expect(sent('bookings')).toEqual([]);
    await press('REFRESH');
    await screen.findByText('Yusuf Warsame');
    await press('SEND');
    await waitUntil(() => !app.scenes.length);
    expect(sent('bookings')).toMatchObject([{ review_to_id: YUSUF }]);
  });
});

test('the reminder hands its stars to the form, and goes though nobody hears of the refusal', async () => {
  await session.signIn(KARIN);
  const booking = await met();
  app.scenes.push({ key: 'feedbackReminder' });
  await render(<FeedbackReminder booking={booking} />, session.store);
  expect(screen.getByText('Samira Haddad')).toBeTruthy();
  await rate(2);
  await waitUntil(() => app.scenes.length === 2);
  expect(app.scenes.pop()).toEqual({ key: 'feedback', params: { booking, rating: 2 } });

  session.server.fail('/feedback/close', 500);
  await press('CLOSE');
  const refused = () => sent(`bookings/${booking.id}/feedback/close`).length;
  await waitUntil(() => !app.scenes.length && refused());
  expect(refused()).toBe(1);
});

describe('blocked interpreters', () => {
  const block = {
    customer_id: KARIN,
    translator_id: SAMIRA,
    customer_type: 'users',
    created_via: 'qm-mobile-ios',
  };

  test('are found by name, and let back', async () => {
    await session.signIn(KARIN);
    await render(<ProfileTranslatorBlock />, session.store);
    await waitUntil(() => screen.queryByText(get('NO_DATA')));
    await press('ADD');
    const { selectionsHandler } = app.scenes.pop()!.params!.pageParam;
    await act(() => selectionsHandler([]));
    await act(() => selectionsHandler([{ id: SAMIRA, name: 'Samira Haddad' }]));
    await waitUntil(() => screen.queryByText('Samira Haddad'));
    expect(sent('blacklisted-users')).toEqual([block]);
    await press('UNBLOCK');
    await waitUntil(() => !screen.queryByText('Samira Haddad'));

    // A damaged entry leaves the others in sight.
    const blacklisted_users = [null, { id: 9, translator: { id: 202, name: 'Yusuf Warsame' } }];
    const userDetails = { id: KARIN, blacklisted_users } as never;
    await act(() => session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails }));
    expect(screen.getByText('Yusuf Warsame')).toBeTruthy();
    await press('CLOSE');
    expect(app.scenes.at(-1)!.key).toBe('profile');
  });

  test('one is blocked by the id of the account, after a question', async () => {
    await session.signIn(KARIN);
    app.scenes.push({ key: 'feedbackBlock' });
    const translator = { id: 31, translator_id: SAMIRA, name: 'Samira Haddad' };
    await render(<FeedbackBlock translator={translator} />, session.store);
    await fireEvent.press(screen.getByRole('button', { name: 'Yes' }));
    expect(app.scenes).toEqual([]);
    await waitUntil(() => sent('blacklisted-users').length);
    expect(sent('blacklisted-users')).toEqual([block]);
  });
});

test.each([
  ['customer', 'RECEIVED_POSITIVE_FEEDBACK', ['Karin', 'Göteborg'], ['Samira']],
  ['translator', 'RECEIVED_POSITIVE_FEEDBACK_FROM_INTERPRETER', ['Samira'], ['Karin', 'Göteborg']],
] as const)('a good rating of the %s names who gave it', async (ratedFrom, heading, named, not) => {
  const booking = {
    id: 7,
    customer: [{ name: 'Karin', customer_data: { department: { company: { name: 'Göteborg' } } } }],
    assigned_translator: { name: 'Samira' },
  } as Booking;
  await render(<FeedbackNotificationModal {...{ ratedFrom, booking }} rating={5} />, session.store);
  expect(screen.getByText(`${get(heading)}:`)).toBeTruthy();
  expect(screen.getByLabelText('5/5')).toBeTruthy();
  for (const name of named) expect(screen.getByText(name)).toBeTruthy();
  for (const name of not) expect(screen.queryByText(name)).toBeNull();
});

describe('what others said', () => {
  test('is listed; a list that did not come is no empty one', async () => {
    session.server.fail('feedback/for-me', 500, {}, 1);
    await render(<Feedbacks />, session.store);
    await screen.findByRole('alert');
    expect(screen.queryByText(get('NO_DATA'))).toBeNull();
    await fireEvent(
      screen.container.queryAll(({ type }) => type === 'RCTRefreshControl')[0],
      'refresh',
    );
    const [first] = await screen.findAllByText('View Feedback');
    await fireEvent.press(first);
    expect(app.scenes.at(-1)).toMatchObject({
      key: 'feedbackView',
      params: { feedback: { review_to_id: SAMIRA }, isCustomer: false },
    });
  });

  test('can be read also where its booking is gone', async () => {
    const feedback = [{ id: 1, booking: null, booking_id: 77, rating: 2, comment: 'Kom aldrig' }];
    session.server.fail('feedback/for-me', 200, { data: { feedback } }, 1);
    await render(<Feedbacks />, session.store);
    await fireEvent.press(await screen.findByText('View Feedback'));
    const { params } = app.scenes.at(-1)!;
    await render(<FeedbackView {...(params as any)} />, session.store);
    expect(screen.getByText('77')).toBeTruthy();
    expect(screen.getByText('Kom aldrig')).toBeTruthy();
  });

  test.each([true, false])(
    'is shown whole; its writer only to customers (%s)',
    async (isCustomer) => {
      const booking = {
        id: 7,
        type: 'convey',
        due: '2026-05-04 10:00:00',
        duration: 30,
      } as Booking;
      const feedback = {
        rating: 2,
        comment: 'Kom aldrig. '.repeat(20),
        review_from_id: SAMIRA,
        review_from: { id: SAMIRA, name: 'Samira Abdirahman Mohamed Haddad' },
      };
      await render(<FeedbackView {...{ booking, feedback, isCustomer }} />, session.store);
      expect(screen.getByText(/^04 \w+ 2026 10:00$/)).toBeTruthy();
      expect(screen.getByText(/Convey$/)).toBeTruthy();
      expect(screen.getByText(feedback.comment)).toBeTruthy();
      const writer = screen.queryByText(/Samira Abdirahman Mohamed Haddad \(2\.{4}/);
      expect(!!writer).toBe(isCustomer);
    },
  );
});

describe('statistics', () => {
  const asked = () => session.requests('/core/statistics').map(({ query }) => query.date_range);
  const show = (payload: object) =>
    act(() => session.store.dispatch({ type: 'USER_SET_STATISTICS', payload } as never));
  const open = async () => {
    await render(<Statistics />, session.store);
    await waitUntil(() => asked().length && !session.store.getState().user.loading);
  };

  test('that a page takes the place of are no figures', async () => {
    session.server.fail('/core/statistics', 200, {}, 1);
    await open();
    expect(screen.getByRole('alert')).toBeTruthy();
    await press('REFRESH');
    await waitUntil(() => screen.queryByText(get('DETAILS')));
  });

  test('say shares that add up, and nothing of what is missing', async () => {
    await open();
    const low = (...types: string[]) => types.map((type) => ({ type, total: 1 }));
    await show({
      received: 12,
      booking_type: { phone: 3, video: 1, convey: 2 },
      feedbacks: { total: 9, positive: 7, low_rating: low('phone', 'physical', 'video') },
      top_language: [
        { name: 'Arabiska', total: 8, completed: 5 },
        { name: 'Dari', total: 0, completed: 0 },
      ],
    });
    const sessions = get('SESSIONS');
    expect(screen.getAllByText(`6 ${sessions}`)).toHaveLength(1);
    expect(screen.getAllByText(/^1 \| 34% /)).toHaveLength(3);
    expect(screen.getByText('63')).toBeTruthy();
    // Sums over nothing.
    await show({
      received: null,
      booking_type: { phone: null },
      feedbacks: {
        total: null,
        positive: null,
        low_rating: [null, { type: 'phone', total: null }],
      },
      top_language: [null],
    });
    expect(screen.getAllByText(`0 ${sessions}`)).toHaveLength(5);
    await show({});
    expect(screen.getAllByText('0')).toHaveLength(8);
    expect(screen.queryByText(/NaN|undefined/)).toBeNull();
  });

  test('are asked for a range once both its ends are there', async () => {
    await open();
    const choose = async (label: TextKey) => {
      await fireEvent.press(screen.getByRole('button', { name: get(label) }));
      await fireEvent.press(screen.getByText(get('OK')));
      await press('APPLY');
    };
    await choose('FROM');
    await waitUntil(() => asked().length === 2 && !session.store.getState().user.loading);
    await choose('TO');
    await waitUntil(() => asked().length === 3 && !session.store.getState().user.loading);
    await press('RESET');
    await waitUntil(() => asked().length === 4);
    const today = dayOf();
    expect(asked()).toEqual([undefined, undefined, `due,${today},${today}`, undefined]);
    expect(screen.getAllByText('YYYY-MM-DD')).toHaveLength(2);
  });
});
