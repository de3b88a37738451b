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

/** Adds a session that is over, and returns it as the lists load it. */
const addPastSession = async (): Promise<Booking> => {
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
  const booking = await addPastSession();
  app.scenes.push({ key: 'feedback', params: { booking } });
  await render(<Feedback booking={booking} rating={rating} />, session.store);
  await waitFor(() => expect(screen.queryByLabelText(get('LOADING'))).toBeNull());
  return booking;
};

let dialogs: { text: string; buttons: AlertButton[]; onDismiss?: () => void }[];
beforeEach(() => {
  Config.BLOCK_UNBLOCK_TRANSLATOR = 'true';
  dialogs = [];
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons = [], onDismiss) => {
    const cancel = buttons.find(({ style }) => style === 'cancel');
    dialogs.push({ text, buttons, onDismiss: onDismiss ?? cancel?.onPress });
  });
});
const answer = (key: TextKey) =>
  act(() =>
    dialogs
      .at(-1)!
      .buttons.find(({ text }) => text === get(key))!
      .onPress?.(),
  );

describe('Feedback', () => {
  test('sends the rating with the ticked reasons, and blocks the interpreter', async () => {
    const { id } = await open(KARIN);
    expect(screen.getByRole('heading', { name: 'Samira Haddad' })).toBeTruthy();
    await rate(2);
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

  test('adds a line to the comment for a ticked reason, and removes only that line again', async () => {
    await open(KARIN);
    await fireEvent.changeText(comment(), 'She came early.');
    await tick('FRIENDLY');
    await tick('PROFESSIONAL');
    await tick('FRIENDLY');
    expect(comment().props.value).toBe(`She came early.\n${get('PROFESSIONAL')}`);

    // Low ratings offer other reasons. The reason that was ticked for the high rating disappears,
    // also from the comment.
    await rate(2);
    expect(screen.queryByText(get('FRIENDLY'))).toBeNull();
    expect(comment().props.value).toBe('She came early.');

    const lateBy = `${get('LATE')} 10 min`;
    await tick('LATE');
    await fireEvent.changeText(comment(), lateBy);
    await tick('LATE');
    expect(comment().props.value).toBe(lateBy);
  });

  test("doesn't block the interpreter if the rating is too high, or if the brand can't block", async () => {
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

  test('asks again only about blocking the interpreter if the rating was saved but the block failed', async () => {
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

  test('reports the booking as not used only after the interpreter has confirmed it', async () => {
    const { id } = await open(SAMIRA, 1);
    expect(screen.getByRole('heading', { name: 'Karin Ekström' })).toBeTruthy();
    expect(screen.queryByText(get('YES_BLOCK'))).toBeNull();
    await tick('CUSTOMER_DID_NOT_USE');
    await answer('OK');
    await answer('CANCEL');
    expect(screen.getByRole('checkbox', { name: get('CUSTOMER_DID_NOT_USE') })).not.toBeChecked();
    expect(comment().props.value).toBe('');

    // On Android, another alert can replace the question before it is answered. That counts as
    // "Cancel".
    await tick('CUSTOMER_DID_NOT_USE');
    await act(() => dialogs.at(-1)!.onDismiss!());
    expect(screen.getByRole('checkbox', { name: get('CUSTOMER_DID_NOT_USE') })).not.toBeChecked();

    await tick('CUSTOMER_DID_NOT_USE');
    await answer('OK');
    await answer('OK');
    await press('SEND');
    await waitUntil(() => !app.scenes.length);
    expect(sent('bookings')[0]).toMatchObject({ review_to_id: KARIN, rating: 1 });
    expect(session.requestLines('POST').at(-1)).toBe(`POST /core/bookings/${id}/invalidate`);
  });

  test('rates the interpreter who came, even if the list still names another one', async () => {
    await session.signIn(KARIN);
    const booking = await addPastSession();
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

describe('FeedbackReminder', () => {
  const openReminder = async () => {
    await session.signIn(KARIN);
    const booking = await addPastSession();
    app.scenes.push({ key: 'feedbackReminder' });
    await render(<FeedbackReminder booking={booking} />, session.store);
    return booking;
  };

  test('passes the chosen rating to the feedback form', async () => {
    const booking = await openReminder();
    expect(screen.getByText('Samira Haddad')).toBeTruthy();
    await rate(2);
    await waitUntil(() => app.scenes.length === 2);
    expect(app.scenes.at(-1)).toEqual({ key: 'feedback', params: { booking, rating: 2 } });
  });

  test('closes when the user declines, even if the request fails', async () => {
    const booking = await openReminder();
    session.server.fail('/feedback/close', 500);
    await press('CLOSE');
    const requests = () => sent(`bookings/${booking.id}/feedback/close`).length;
    await waitUntil(() => !app.scenes.length && requests());
    expect(requests()).toBe(1);
  });
});

describe('ProfileTranslatorBlock and FeedbackBlock', () => {
  const block = {
    customer_id: KARIN,
    translator_id: SAMIRA,
    customer_type: 'users',
    created_via: 'qm-mobile-ios',
  };

  test('blocks a selected interpreter, and unblocks them', async () => {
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

    // The valid entry is still shown beside a damaged one.
    const blacklisted_users = [null, { id: 9, translator: { id: 202, name: 'Yusuf Warsame' } }];
    const userDetails = { id: KARIN, blacklisted_users } as never;
    await act(() => session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails }));
    expect(screen.getByText('Yusuf Warsame')).toBeTruthy();
    await press('CLOSE');
    expect(app.scenes.at(-1)!.key).toBe('profile');
  });

  test('blocks the interpreter by their user id after a confirmation', async () => {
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
] as const)('names the %s who gave the good rating', async (ratedFrom, heading, named, not) => {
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

describe('received feedback', () => {
  test('shows an error instead of an empty list if loading fails', async () => {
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

  test('opens a feedback even if its booking was deleted', async () => {
    const feedback = [{ id: 1, booking: null, booking_id: 77, rating: 2, comment: 'Kom aldrig' }];
    session.server.respond('feedback/for-me', { data: { feedback } }, 1);
    await render(<Feedbacks />, session.store);
    await fireEvent.press(await screen.findByText('View Feedback'));
    const { params } = app.scenes.at(-1)!;
    await render(<FeedbackView {...(params as any)} />, session.store);
    expect(screen.getByText('77')).toBeTruthy();
    expect(screen.getByText('Kom aldrig')).toBeTruthy();
  });

  test.each([true, false])(
    'shows the full comment, but the author only to customers (isCustomer: %s)',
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
      const author = screen.queryByText(/Samira Abdirahman Mohamed Haddad \(2\.{4}/);
      expect(!!author).toBe(isCustomer);
    },
  );
});

describe('Statistics', () => {
  const requestedDates = () =>
    session.requests('/core/statistics').map(({ query }) => query.date_range);
  const setStatistics = (payload: object) =>
    act(() => session.store.dispatch({ type: 'USER_SET_STATISTICS', payload } as never));
  const open = async () => {
    await render(<Statistics />, session.store);
    await waitUntil(() => requestedDates().length && !session.store.getState().user.loading);
  };

  test('shows an error, and no zeros, if loading fails', async () => {
    session.server.respond('/core/statistics', {}, 1);
    await open();
    expect(screen.getByRole('alert')).toBeTruthy();
    await press('REFRESH');
    await waitUntil(() => screen.queryByText(get('DETAILS')));
  });

  test("hides the old figures if another period can't be loaded", async () => {
    await open();
    await waitUntil(() => screen.queryByText(get('DETAILS')));
    session.server.fail('/core/statistics', 500, {}, 1);
    await press('APPLY');
    await screen.findByRole('alert');
    expect(screen.queryByText(get('DETAILS'))).toBeNull();
  });

  test('shows percentages, and 0 for missing figures', async () => {
    await open();
    const low = (...types: string[]) => types.map((type) => ({ type, total: 1 }));
    await setStatistics({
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
    // The server sends null for sums without any entries.
    await setStatistics({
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
    await setStatistics({});
    expect(screen.getAllByText('0')).toHaveLength(8);
    expect(screen.queryByText(/NaN|undefined/)).toBeNull();
  });

  test('filters by date only if both dates are chosen', async () => {
    await open();
    const choose = async (label: TextKey) => {
      await fireEvent.press(screen.getByRole('button', { name: get(label) }));
      await fireEvent.press(screen.getByText(get('OK')));
      await press('APPLY');
    };
    await choose('FROM');
    await waitUntil(() => requestedDates().length === 2 && !session.store.getState().user.loading);
    await choose('TO');
    await waitUntil(() => requestedDates().length === 3 && !session.store.getState().user.loading);
    await press('RESET');
    await waitUntil(() => requestedDates().length === 4);
    const today = dayOf();
    expect(requestedDates()).toEqual([undefined, undefined, `due,${today},${today}`, undefined]);
    expect(screen.getAllByText('YYYY-MM-DD')).toHaveLength(2);
  });
});
