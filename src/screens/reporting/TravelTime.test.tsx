/*
 * Checks the journey form in two ways. The first test renders it with a saved report, edits it as
 * a user would and reads the result from the stored record. The second calls the form's helpers
 * directly, for the starting values and for the limit above which a comment is required.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { makeBooking } from '../bookings/card/testing/bookings';
import { initialJourney, isCommentMissing, TravelTimeForm } from './TravelTime';
import { setUpReporting } from './testing/reportingSession';

const session = setUpReporting();
const { addCompleted, press, waitForLoad, waitUntil } = session;

test.each([
  ['on foot without a distance', 'walking', undefined, 0],
  ['by car with a distance of four decimals', 'driving', 8.3471, 8.347],
] as const)(
  'saves changes to a reported journey %s',
  async (_what, mode, travel_distance, sent) => {
    // The saved 20 minutes are also the expected time when a report is edited. They stay below the
    // limit of 30, so the form doesn't ask for a comment.
    const saved = { id: 7, traveled_by: mode, travel_time: 20, travel_time_update_counter: 1 };
    const { stored, booking } = addCompleted({
      type: 'physical',
      pays_travel: true,
      travel_time: { ...saved, travel_distance: travel_distance ?? 0, comment: '' },
    });
    // The form gets the distance as the case gives it, undefined for walking, whereas the stored
    // record above holds 0 for it.
    const travelTime = { ...saved, travel_distance };
    await render(
      <TravelTimeForm mode={mode} booking={booking} travelTime={travelTime} />,
      session.store,
    );
    await waitForLoad();
    // Just the car case has a distance to type. The walking case skips this, and must still send
    // 0.
    if (travel_distance)
      await fireEvent.changeText(screen.getByLabelText(get('NUM_KM')), String(sent));
    await fireEvent.changeText(screen.getByLabelText(get('COMMENT')), 'Snow');
    await press('SAVE');
    // The counter starts at 1, so 2 shows that the change has been stored. Checking the record
    // straight after the press could still find the old values.
    await waitUntil(() => stored.travel_time!.travel_time_update_counter === 2);
    expect(stored.travel_time).toMatchObject({ travel_distance: sent, comment: 'Snow' });
  },
);

test("suggests the server's estimate of a journey, and requires a comment if it took far longer", () => {
  const assigned_translator = { temp_travel_time_public: 40, temp_travel_distance_public: 8 };
  const proposed = initialJourney('transit', makeBooking({ assigned_translator }));
  expect(proposed).toEqual({ mode: 'transit', travelTime: '00:40', distance: '8', comment: '' });
  // Without estimates both numbers fall back to 0, which gives a complete journey rather than
  // empty fields.
  expect(initialJourney('driving', makeBooking())).toMatchObject({
    travelTime: '00:00',
    distance: '0',
  });
  // The limit is 1.5 × 40 = 60 minutes and the comparison is strict: 61 minutes need a comment, 60
  // don't.
  expect(isCommentMissing({ ...proposed, travelTime: '01:01' }, 40)).toBe(true);
  expect(isCommentMissing({ ...proposed, travelTime: '01:00' }, 40)).toBe(false);
  // An expected time of 0 means that there is no estimate to compare with, so even 300 minutes
  // pass.
  expect(isCommentMissing({ ...proposed, travelTime: '05:00' }, 0)).toBe(false);
});
