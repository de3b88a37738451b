/*
 * Draws the booking details for one combination of viewer, status and kind of booking per row, and
 * checks which names and buttons appear and in which order. For each row, open signs in the
 * viewer, creates the booking on the test server, fetches it, adds the fields known from lists and
 * waits for the amounts. After that, buttonNames turns the rendered tree into one line of text,
 * which is compared with the expected one as a whole.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { StyleSheet, type ViewStyle } from 'react-native';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { BookingApi } from '@/store/bookings/services';
import { setUpSession } from '@/store/testing/session';
import {
  Status,
  type Booking,
  type StatusCode,
  type TextTranslation,
} from '../../../../dev-server/seed/booking';
import { BookingDetails } from './BookingDetails';

const session = setUpSession();
/**
 * Karin orders every booking here and Samira carries out those that are taken. Samira is also the
 * interpreter who signs in, so the missed bookings below are missed by the viewer.
 */
const [KARIN, SAMIRA] = [101, 201];

type NodeProps = { style?: object; accessibilityLabel?: string; 'aria-hidden'?: boolean };
type Node = { props?: NodeProps; children?: Node[] } | string;

/** The visible text of a node, without icons, which are letters of icon fonts. */
const textOf = (node: Node): string => {
  if (typeof node === 'string') return node;
  // A hidden icon still takes part in the join as an empty text. An icon before Edit gives a
  // leading space, which trim removes.
  return node.props?.['aria-hidden'] ? '' : (node.children ?? []).map(textOf).join(' ').trim();
};

/**
 * Searches the descendants too, since the colour may be on a view inside the button. Styles can be
 * nested arrays, so they are flattened before the background is read.
 */
const isStrong = (node: Node): boolean =>
  typeof node !== 'string' &&
  ((StyleSheet.flatten(node.props?.style) as ViewStyle)?.backgroundColor === theme.colors.primary ||
    !!node.children?.some(isStrong));

/** The names of all buttons from top to bottom. Buttons in the strong colour are in capitals. */
const buttonNames = () => {
  const names = (screen.getAllByRole('button') as Node[]).map((button) => {
    // An accessibility label takes precedence over the visible text, which is used only if the
    // label is missing or empty.
    const name = (typeof button !== 'string' && button.props?.accessibilityLabel) || textOf(button);
    return isStrong(button) ? name.toUpperCase() : name;
  });
  // Leaves out the header up to and including Back. Without such a button, indexOf returns -1, the
  // slice starts at 0 and the whole list remains.
  return names.slice(names.indexOf('Back') + 1).join(', ');
};

/**
 * Further fields replace the defaults. Together with is_asking_price, the default cost of 0.00
 * means that no price has been set, so the customer gets no price buttons; with 1250.00, the
 * buttons to reject and accept the price are expected.
 */
const text = (more: Partial<TextTranslation> = {}): Partial<Booking> => ({
  type: 'text_translation',
  text_translation: {
    id: 1,
    status: 2,
    cost: '0.00',
    files: [],
    ...more,
  } as unknown as TextTranslation,
});

/**
 * Each entry holds the changes to the server's default booking, which already is a phone booking.
 * Because of satisfies, the keys keep their exact names, and a row with an unknown kind fails the
 * type check.
 */
const kinds = {
  phone: {},
  'on site': { type: 'physical', address: 'Karl Johansgatan 27' },
  video: {
    type: 'video',
    video_booking: { id: 1, provider: 'jitsi', url: 'https://meet.example/1' },
  },
  text: text(),
  'text to be priced': text({ is_asking_price: true }),
  'priced text': text({ is_asking_price: true, cost: '1250.00' }),
  message: {
    type: 'convey',
    convey: {
      id: 1,
      message: 'Kom på fredag',
      phone: '+46 70 174 06 05',
      email: '',
      additional_info: 'null',
      files: [{ id: 1, name: 'Kallelse.pdf', path: 'a/b.pdf', type: 'pdf' }],
    },
  },
  group: { booking_group_id: 999, same_translator: true },
  'several times': {
    time_slots: [{ date: '2040-01-04', start_time: '10:00:00', end_time: '11:00:00' }],
  },
  missed: { missed_by: [SAMIRA] },
  'missed and asked for': { missed_by: [SAMIRA], reserved_by: [SAMIRA] },
} satisfies Record<string, Partial<Booking>>;

async function open(role: Role, status: StatusCode, kind: keyof typeof kinds) {
  mockNavigator('subBookingDetails');
  session.server.data.blogs.length = 0;
  await session.signIn(role === 'customer' ? KARIN : SAMIRA);
  // With any other status, the booking has no interpreter. The customer's pending rows accordingly
  // expect neither a name nor a call button.
  const isTaken = ['assigned', 'started', 'completed'].includes(status);
  const { id, missed_by, reserved_by, time_slots } = session.addBooking({
    customer_id: KARIN,
    status_id: Status[status],
    translator_id: isTaken ? SAMIRA : null,
    // Use the current month for completed bookings: the interpreter can only report on them until
    // its end.
    ...(status === 'completed' && { due: dayjs().format('YYYY-MM-DD 00:00:00') }),
    ...kinds[kind],
  });
  // Translates the server's fields into those of the lists. A booking that Samira has missed gets
  // isMissedBooking, and reserved tells whether she has asked for it. For other kinds, the length
  // is 0, and spreading 0 adds nothing.
  const listFields = {
    booking_time_slots: time_slots,
    ...(missed_by.length && { isMissedBooking: true, reserved: reserved_by.length > 0 }),
  };
  const booking = await BookingApi.getBookingById(id);
  await render(<BookingDetails booking={{ ...booking, ...listFields }} />, session.store);
  // An ellipsis in place of an amount means that it is still being loaded. If no amount is shown
  // at all, this passes at once.
  await waitFor(() => expect(screen.queryByText('… kr')).toBeNull());
}

type Role = 'customer' | 'interpreter';
type Case = [
  role: Role,
  status: StatusCode,
  kind: keyof typeof kinds,
  expectedName: string,
  expectedButtons: string,
];

/**
 * Parts that several rows share. Their order counts, because the complete line is compared. The
 * offer part ends before the strong button, which varies: an offer with several times shows its
 * time slots instead of accepting directly.
 */
const call = 'Call now 070-174 06 11';
const manage = 'Edit, Clone booking, Cancel booking';
const address = 'Karl Johansgatan 27 Address';
const offer = 'Price list, Reject, Ignore';

// oxfmt-ignore
test.each<Case>([
  ['customer', 'pending', 'phone', '', manage],
  ['customer', 'pending', 'video', '', `VIDEO URL OPEN VIDEO ROOM, ${manage}`],
  ['customer', 'pending', 'text to be priced', '', 'Edit, Cancel booking'],
  ['customer', 'pending', 'priced text', '', 'Edit, Cancel booking, Reject Price, ACCEPT PRICE'],
  ['customer', 'assigned', 'on site', 'Samira Haddad', `${address}, ${call}, ${manage}`],
  ['customer', 'completed', 'phone', 'Samira Haddad', `${call}, FEEDBACK, Edit session time, Cost, Clone booking`],
  ['customer', 'completed', 'text', 'Samira Haddad', `${call}, FEEDBACK, Cost, Request to resubmit files`],
  ['interpreter', 'pending', 'phone', '', `${offer}, ACCEPT BOOKING`],
  ['interpreter', 'pending', 'video', '', `${offer}, ACCEPT BOOKING`],
  ['interpreter', 'pending', 'text', '', `${offer}, ACCEPT BOOKING`],
  ['interpreter', 'pending', 'message', '', `${offer}, ACCEPT BOOKING`],
  ['interpreter', 'pending', 'group', '', `Available, ${offer}, ACCEPT BOOKING`],
  ['interpreter', 'pending', 'several times', '', `${offer}, SHOW TIME SLOTS`],
  ['interpreter', 'pending', 'missed', '', 'Price list, Reject, I WANT THIS JOB'],
  ['interpreter', 'pending', 'missed and asked for', '', "Price list, Reject, I changed my mind. I can't take this job"],
  ['interpreter', 'offered', 'phone', '', `${offer}, ACCEPT BOOKING`],
  ['interpreter', 'offered', 'missed', '', 'Price list'],
  ['interpreter', 'cancelled', 'phone', '', 'Price list'],
  ['interpreter', 'expired', 'phone', '', 'Price list'],
  ['interpreter', 'temporary_pending', 'phone', '', 'Price list'],
  ['interpreter', 'to_be_planned', 'phone', '', 'Price list'],
  ['interpreter', 'planned', 'phone', 'Karin Ekström', 'Price list, Reject'],
  ['interpreter', 'assigned', 'on site', 'Karin Ekström', `${address}, Price list, Cancel booking`],
  ['interpreter', 'assigned', 'video', 'Karin Ekström', 'VIDEO URL OPEN VIDEO ROOM, Price list, Cancel booking'],
  ['interpreter', 'assigned', 'text', 'Karin Ekström', 'Price list, SUBMIT TRANSLATION'],
  ['interpreter', 'assigned', 'message', 'Karin Ekström', 'Price list, Kallelse.pdf, Cancel booking, START THE JOB'],
  ['interpreter', 'started', 'message', 'Karin Ekström', 'Price list, Kallelse.pdf, Message not delivered, MESSAGE DELIVERED'],
  ['customer', 'started', 'message', 'Samira Haddad', `${call}, Kallelse.pdf`],
  ['interpreter', 'started', 'on site', 'Karin Ekström', `Check-in, ${address}, Price list, END INTERPRETATION`],
  ['interpreter', 'started', 'video', 'Karin Ekström', 'VIDEO URL OPEN VIDEO ROOM, Price list, End interpretation'],
  ['interpreter', 'completed', 'phone', 'Karin Ekström', "Price list, Customer didn't call, FEEDBACK, Edit session time"],
  ['interpreter', 'completed', 'on site', 'Karin Ekström', `${address}, Price list, Customer didn't need an interpreter, FEEDBACK, Edit session time, Report expenses, Reported expenses`],
  ['interpreter', 'completed', 'text', 'Karin Ekström', 'Price list, FEEDBACK, Submit translation'],
])('shows the %s only the names and buttons that apply to the booking (%s, %s)', async (role, status, kind, expectedName, expectedButtons) => {
  await open(role, status, kind);
  // Looks for both names, so a row also fails if viewers see their own name. A name that appears
  // twice fails as well, because queryByText throws on several matches.
  const names = ['Karin Ekström', 'Samira Haddad'].filter((name) => screen.queryByText(name));
  // Compares names and buttons as a pair, so that one failure reports both.
  expect([names.join(), buttonNames()]).toEqual([expectedName, expectedButtons]);
});
