/*
 * Runs `acceptSlot` against a test session and checks what reaches the server. The start of the
 * slot decides the path: near times go on without regard to the app version, later ones wait for
 * the version check. Requests follow asynchronously, so the tests wait for them before they
 * compare.
 */
import { showAlert } from '@/platform/alert';
import { AppVersionService } from '@/store/app/updates';
import type { Booking, TimeSlot } from '@/store/bookings/records';
import { setUpInterpreter } from '../testing/interpreterSession';
import { slotIn } from '../testing/slotIn';
import { acceptSlot } from './acceptOffer';

const session = setUpInterpreter();

/**
 * Carries just the id. With no `due_date` to equal the slot's date, `acceptSlot` takes the path of
 * a newly chosen time, not `acceptOwnTime`.
 */
const offerAt = (slot: TimeSlot) =>
  ({ id: session.addBooking({ time_slots: [slot] }).id }) as Booking;

const versionCheck = jest.spyOn(AppVersionService, 'updateApp');
const setVersionsBehind = (difference: number) =>
  versionCheck.mockResolvedValue({ appStoreVersion: 126, deviceAppVersion: 123, difference });

const DAY = 24 * 60;
/**
 * Five minutes either side of the limit, 4315 and 4325 against 4320, so the time a test takes
 * can't move a slot across it.
 */
const WITHIN_3_DAYS = 3 * DAY - 5;
const AFTER_3_DAYS = 3 * DAY + 5;

test.each([
  [
    'in the next three days, even if the app is outdated',
    WITHIN_3_DAYS,
    () => setVersionsBehind(9),
  ],
  [
    'more than three days ahead if the app is recent enough',
    AFTER_3_DAYS,
    () => setVersionsBehind(2),
  ],
  [
    'more than three days ahead if the newest app version is unknown',
    AFTER_3_DAYS,
    () => versionCheck.mockRejectedValue(new Error('No response')),
  ],
])('accepts an offered time %s', async (_title, minutes, setVersion) => {
  // Set the version before accepting, as the check starts as soon as the question is confirmed.
  setVersion();
  const onConfirmed = jest.fn();
  const slot = slotIn(minutes);
  acceptSlot(slot, offerAt(slot), jest.fn(), onConfirmed);
  const [, , answers] = jest.mocked(showAlert).mock.lastCall!;
  expect(answers!.map(({ text }) => text)).toEqual(['No', 'Yes']);
  expect(onConfirmed).toHaveBeenCalled();
  await session.until(() => session.requests('/accept').length);
  expect(session.requestLines('/conflicts')).toEqual([]);
  expect(session.requests('/accept')[0].body).toMatchObject({
    time_slot: `${slot.date} ${slot.start_time.slice(0, 5)}`,
    translator_id: 201,
  });
});

test('requires a recent app version to accept a time more than three days ahead', async () => {
  setVersionsBehind(3);
  const slot = slotIn(AFTER_3_DAYS);
  acceptSlot(slot, offerAt(slot), jest.fn(), jest.fn());
  // The first question confirms the time, the second asks for the update. Waiting for it ensures
  // that the version check has finished before the actions are read.
  await session.until(() => session.questions.length > 1);
  expect(session.store.types().filter((type) => /CONFLICT|ACCEPT/.test(type))).toEqual([]);
});

test('accepts an offered time even if the interpreter has no availability settings', async () => {
  const userDetails = session.store.getState().user.userDetails!;
  const translator_data = { ...userDetails.translator_data!, translator_availability: null };
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, translator_data },
  });
  const slot = slotIn(60);
  acceptSlot(slot, offerAt(slot), jest.fn(), jest.fn());
  await session.until(() => session.requests('/accept').length);
  expect(session.requests('/accept')[0].body).toMatchObject({ translator_id: userDetails.id });
});
