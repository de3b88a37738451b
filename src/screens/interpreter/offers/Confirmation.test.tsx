/*
 * Tests the two dialogs that ask before an acceptance costs the interpreter another job. Each test
 * renders a dialog with a clashing job, chooses an answer, presses OK and checks the requests,
 * dispatched actions or scenes that follow. The shared session supplies the store and the test
 * server, whose bookings can change while a dialog is open.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import type { Booking } from '@/store/bookings/records';
import { setUpInterpreter } from '../testing/interpreterSession';
import { ConflictedBookingConfirmation, GroupBookingConfirmation } from './Confirmation';

const session = setUpInterpreter();
/**
 * The job that is in the way. The cast allows a partial record with just the fields needed here.
 */
const job = { id: 5008, type: 'phone', due: '2026-03-05 23:30:00', will_end_at: null } as Booking;
const ok = () => screen.getByRole('button', { name: 'OK' });

test('accepts a conflicting offer once, after the interpreter agreed to give up the other job', async () => {
  const offer = session.addBooking();
  // Only the id and slot of the offer, without a date: a flexible booking can be accepted in this
  // short form.
  const booking = { id: offer.id, is_flexible_booking: true, time_slot: '2039-01-04 10:00' };
  await render(
    <ConflictedBookingConfirmation booking={booking} conflictedBookings={[job]} />,
    session.store,
  );
  screen.getByText('#5008');
  screen.getByText('23:30');
  // Without a choice, OK must only show the alert. The acceptance counted below has to come from
  // the later presses.
  await fireEvent.press(ok());
  expect(screen.getByRole('alert')).toHaveTextContent('Still to be filled in');
  await fireEvent.press(screen.getByRole('radio', { name: /withdraw me/ }));
  await fireEvent.press(ok());
  // The second press imitates a double tap. The list of bodies below must contain exactly one
  // entry, so another request would fail the test.
  await fireEvent.press(ok());
  await session.until(
    () => session.requests('/accept').length && !session.state().bookings.isPotentialLoading,
  );
  expect(session.requests('/accept').map(({ body }) => body)).toMatchObject([
    { withdraw_other_bookings: true, time_slot: '2039-01-04 10:00' },
  ]);
  // `conflicts` lists the jobs that the interpreter has agreed to give up.
  expect(session.store.dispatched).toContainEqual({
    type: 'BOOKING_ACCEPT_BOOKING',
    payload: { ...booking, withdraw_other_bookings: true, conflicts: [job] },
  });
  // Wait for the success message. Otherwise it would open during the next test.
  await session.until(() => session.scenes().includes('notificationModal'));
});

test('shows the offer and the conflicting job before the interpreter confirms', async () => {
  const offer = { ...job, id: 5009, due: '2026-03-05 23:45:00' };
  await render(
    <ConflictedBookingConfirmation booking={offer} conflictedBookings={[job]} />,
    session.store,
  );
  // The offer appears with date, time and type, so the interpreter can compare it with the job
  // listed by number.
  screen.getByText('2026-03-05 23:45, Telephone');
  screen.getByText('#5008');
});

test("keeps the interpreter's own job if another interpreter has taken the offer", async () => {
  // A real booking on the server, assigned to the interpreter 201, so the test can see whether it
  // is given up.
  const own = session.addBooking({ status_id: 2, translator_id: 201 });
  const offer = session.addBooking();
  await render(
    <ConflictedBookingConfirmation
      booking={{ id: offer.id }}
      conflictedBookings={[{ ...job, id: own.id }]}
    />,
    session.store,
  );
  await fireEvent.press(screen.getByRole('radio', { name: /withdraw me/ }));
  // Assigns the offer to interpreter 202 while the dialog is already open, so the acceptance
  // arrives too late.
  session.server.advance(offer.id, 'assigned', 202);
  await fireEvent.press(ok());
  await session.until(() => session.scenes().includes('notificationModal'));
  expect(app.scenes.at(-1)!.params).toMatchObject({
    notificationType: 'warning',
    label: expect.stringMatching(/taken by another/),
  });
  // Agreeing to withdraw isn't enough to lose the job: after the failed acceptance, 201 still
  // holds it.
  expect(own.translator_id).toBe(201);
});

test('sends no acceptance when the interpreter rejects a group of bookings', async () => {
  // The dialog's scene lies on top of the dashboard, so closing it must leave just the dashboard.
  app.scenes.push({ key: 'dashboard' }, { key: 'multiBookingConfirmationModal' });
  const group = (same_translator: boolean) => ({
    ...job,
    id: 5030,
    booking_group: { same_translator },
  });
  const message = /requires the same interpreter/;
  const { rerender } = await render(
    <GroupBookingConfirmation booking={group(false)} conflictedWithBookings={[job]} />,
    session.store,
  );
  // The message depends on `same_translator` alone. It is missing here despite a clashing job, and
  // appears after the next render, where the list of clashes is null.
  expect(screen.queryByText(message)).toBeNull();
  await rerender(<GroupBookingConfirmation booking={group(true)} conflictedWithBookings={null} />);
  screen.getByText(message);
  await fireEvent.press(screen.getByRole('radio', { name: /Reject/ }));
  await fireEvent.press(ok());
  // Checks both results together: the dialog has closed and no acceptance was sent.
  expect([session.scenes(), session.requestLines('/accept')]).toEqual([['dashboard'], []]);
});
