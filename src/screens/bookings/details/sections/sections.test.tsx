/*
 * Tests sections of the booking details by rendering them for a signed-in role and reading the
 * texts on the screen. `show` makes a booking with the changes of a case, derives its details and
 * actions and renders one section. An interpreter is signed in before each test; tests that need
 * another role call `signInAs` before `show`. `getByText` throws if a text is missing, so it works
 * as an assertion without `expect`.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import * as locale from '@/platform/locale';
import type { Booking } from '@/store/bookings/records';
import { signInAs, ME } from '../../card/testing/signInAs';
import { makeBooking } from '../../card/testing/bookings';
import { actionsFor } from '../actions';
import { detailsOf } from '../details';
import { FactsCard } from './FactsCard';
import { Header } from './Header';
import type { Section } from './parts';
import { TranslationButtons } from './nextSteps';
import { Notices } from './notices';
import { TypeCard } from './TypeCard';
import { TranslationFilesCard } from './fileCards';

const pending: Partial<Booking> = { status_id: 1, status: { code: 'pending', name: 'Pending' } };

/**
 * The user must be signed in by now: `detailsOf` gets only the booking, so the role can't be
 * passed in here.
 */
const show = async (Shown: Section, changes: Partial<Booking>) => {
  const details = detailsOf(makeBooking(changes));
  await render(<Shown details={details} actions={actionsFor(details, {} as never)} />);
};

/** Ignores icons, which are letters of icon fonts. */
const shownTexts = () => screen.queryAllByText(/\w/).map(({ children }) => children.join(''));

beforeEach(() => signInAs('interpreter'));

// No case sets a duration, so the end follows from the defaults: 14:00 plus 90 minutes is 15:30,
// and 23:30 plus 90 minutes is 01:00, still under the date of the start. Messages and translations
// show a single time.
test.each<[shown: string, kind: string, changes: Partial<Booking>]>([
  ['12 Mar 2026, 14:00 - 15:30', 'a planned session', { due: '2026-03-12 14:00:00' }],
  ['12 Mar 2026, 23:30 - 01:00', 'a session over midnight', { due: '2026-03-12 23:30:00' }],
  ['12 Mar 2026, 23:30', 'a message', { due: '2026-03-12 23:30:00', type: 'convey' }],
  [
    '12 Mar 2026, 14:00 - 15:30',
    'an immediate booking',
    { due: '2026-03-12 14:00:00', is_immediate: true },
  ],
  ['12 Mar 2026, 23:59', 'a translation', { due: '2026-03-12 23:59:00', type: 'text_translation' }],
])('shows the time "%s" in the details of %s', async (shown, _kind, changes) => {
  await show(Header, changes);
  // The word joiner (U+2060) keeps both times in one line.
  screen.getByText(shown.replace('-', '-\u2060'));
});

test('says what happens next with an immediate booking that is still open', async () => {
  const immediate = { ...pending, is_immediate: true };
  await show(Header, immediate);
  screen.getByText(/The customer will call/);
  signInAs('customer');
  await show(Header, immediate);
  screen.getByText(/You will soon receive a notification/);
});

test.each<
  [role: 'customer' | 'interpreter', kind: string, changes: Partial<Booking>, notices: string[]]
>([
  [
    'interpreter',
    'a pending',
    pending,
    ['connected to the previous', 'after the limit', 'withdrawn because'],
  ],
  [
    'interpreter',
    'an assigned',
    {},
    ['connected to the previous', 'as compensation', 'payment directly'],
  ],
  ['customer', 'a pending', pending, ['linked to previous']],
])('shows the %s the notices of %s booking', async (role, _kind, changes, notices) => {
  signInAs(role);
  // One booking has grounds for all the notices in the table, so a notice that a case doesn't list
  // has to be held back for its role or status. `changes` comes last so that a case can override
  // the rest.
  await show(Notices, {
    parent_booking_id: 4999,
    probable_cancel_status: 13,
    presumptive_translator: { translator_id: ME },
    is_compensation: true,
    direct_salary: true,
    ...changes,
  });
  // Number and order count too: an extra notice fails the test, though each text only has to
  // contain its fragment.
  expect(shownTexts()).toEqual(notices.map((notice) => expect.stringContaining(notice)));
});

// A missing town, floor, postcode or country doesn't spoil the match, but another street or town
// does.
test.each([
  [
    "shows the entrance instructions at the customer's own address",
    'Storgatan 1',
    'Storgatan 1, 411 38 Göteborg',
    true,
  ],
  [
    'shows the entrance instructions if the same address is written differently',
    'Storgatan 1, 3 tr, Göteborg',
    'Storgatan 1, 411 38 Göteborg, Sverige',
    true,
  ],
  [
    'hides the entrance instructions at another address',
    'Kungsgatan 9, Göteborg',
    'Storgatan 1',
    false,
  ],
  [
    'hides the entrance instructions if the town differs',
    'Storgatan 1, 211 37 Malmö, Sverige',
    'Storgatan 1, 411 38 Göteborg, Sverige',
    false,
  ],
])('%s', async (_title, address, own, isShown) => {
  const customer = { id: 1, customer_data: { address: own, address_2: 'Ingång från gården' } };
  await show(TypeCard, { type: 'physical', address, instructions: '', customer });
  screen.getByText(address);
  // `queryByText` gives null instead of throwing, so one line can check both outcomes.
  expect(!!screen.queryByText('Ingång från gården')).toBe(isShown);
});

test.each([
  [
    "doesn't tell interpreters who ordered the booking while it is only an offer",
    'interpreter',
    pending,
    false,
  ],
  [
    "doesn't tell interpreters who ordered the booking if the offer has expired",
    'interpreter',
    { status_id: 8 },
    false,
  ],
  ['tells the assigned interpreter who ordered the booking', 'interpreter', {}, true],
  ['shows customers who ordered the booking', 'customer', pending, true],
] as const)('%s', async (_title, role, changes, isShown) => {
  signInAs(role);
  await show(FactsCard, { ...changes, booker_name: 'Karin Ekström', staff_name: 'Anna Berg' });
  for (const name of ['Karin Ekström', 'Anna Berg'])
    expect(!!screen.queryByText(name)).toBe(isShown);
});

/**
 * The name is made from the type, so the expected texts below show which type of file was listed.
 */
const file = (id: number, submission_type: string, words_count?: number) => ({
  id,
  name: `${submission_type}.pdf`,
  path: 'x',
  pivot: { submission_type, words_count },
});
/**
 * The 120 and 80 words of the files for review make the 200 expected below, although
 * `words_amount` is 0. The `draft` file belongs to neither list of the card.
 */
const translation: Partial<Booking> = {
  type: 'text_translation',
  text_translation: {
    id: 1,
    status: 2,
    words_amount: 0,
    from_language: 'Somaliska',
    to_language: 'Svenska',
    files: [file(1, 'review', 120), file(2, 'review', 80), file(3, 'complete'), file(4, 'draft')],
  },
};

test('shows the files and the word count of a translation', async () => {
  await show(FactsCard, translation);
  screen.getByText('200');
  await show(TranslationFilesCard, translation);
  // These five texts are both headings with their files; a row for the draft would shift them and
  // fail the test.
  expect(shownTexts().slice(-5)).toEqual([
    'Files to review',
    'review.pdf',
    'review.pdf',
    'Translated Files',
    'complete.pdf',
  ]);
});

test('opens the form or Scribonyx when the interpreter presses "Submit translation"', async () => {
  const { calls, callParams } = mockNavigator('subBookingDetails');
  await show(TranslationButtons, translation);
  await fireEvent.press(screen.getByRole('button', { name: 'Submit translation' }));
  const { text_translation } = translation;
  // Copies the fixture instead of changing it, since the test above shares it.
  await show(TranslationButtons, {
    ...translation,
    text_translation: { ...text_translation!, is_scribonyx: true },
  });
  // Set after the render and just before the press, because the value holds for one call only and
  // an earlier call would use it up. Of `nb-NO`, only `nb` is expected in the URL.
  jest.spyOn(locale, 'deviceLocale').mockReturnValueOnce('nb-NO');
  await fireEvent.press(screen.getByRole('button', { name: 'Submit translation' }));
  expect(calls).toEqual(['open submitTextTranslation', 'open scribonyx']);
  // Index 1 belongs to the second press; the first one opened the form.
  expect(callParams[1].url).toMatch(/\/go-to-booking\?booking_id=5001&locale=nb$/);
});
