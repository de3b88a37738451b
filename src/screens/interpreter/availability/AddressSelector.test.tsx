/*
 * Drives the lists of unavailable times and temporary locations, and the form that both open,
 * against a simulated server. Opening a scene only records it in `app.scenes`, so the tests take
 * the recorded parameters and render the form themselves. An empty scene list then shows that the
 * form has closed, and the request bodies or the server's data show what was saved.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpInterpreter } from '../testing/interpreterSession';
import { AddressSelector } from './AddressSelector';
import { TempLocation } from './TempLocation';
import { UnavailableTime } from './UnavailableTime';

const session = setUpInterpreter();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/**
 * Does the navigator's work: it requires the form to be the top scene, removes the list and
 * renders the form with the recorded parameters. The scene stays on the stack, so that its later
 * disappearance proves that the form was closed.
 */
const showForm = async () => {
  expect(session.scenes().at(-1)).toBe('addressSelector');
  const params = app.scenes.at(-1)!.params as Parameters<typeof AddressSelector>[0];
  await screen.unmount();
  await render(<AddressSelector {...params} />, session.store);
};
/**
 * Answers the booking type picker: it takes the picker's scene off the stack and passes the chosen
 * options to its callback. Inside `act`, the form has rendered the choice before the next step
 * reads it.
 */
const chooseTypes = (...ids: string[]) =>
  act(async () => app.scenes.pop()!.params!.onFinish(ids.map((id) => ({ id, name: id }))));

describe('UnavailableTime', () => {
  // Looks the record up at each call, so a test changes what the server holds at that moment.
  const period = () => session.server.data.unavailableTimes[0];
  const openPeriod = async () => {
    await render(<UnavailableTime />, session.store);
    // The entries arrive after the first render: without this wait there would be no "From" button
    // to press.
    await session.until(() => session.state().unavailableTime.data.length);
    await press(/^From/);
    await press('Update');
    await showForm();
  };

  test('keeps the seconds of an unavailable time when only its booking types change', async () => {
    // The odd seconds reveal an unwanted rewrite: a moment picked in the form ends in ":00", so 07
    // and 08 survive only if the times are left alone.
    const times = {
      unavailable_from: '2030-01-05 10:00:07',
      unavailable_until: '2030-01-05 15:00:08',
    };
    const types = ['phone', 'video_skype'].map((booking_type) => ({ booking_type }));
    Object.assign(period(), times, { translator_unavailable_booking_types: types });
    await openPeriod();
    // The label of the row includes the saved types, which proves that both were read from the
    // record before one is dropped.
    await press(/^Booking types, Phone, video_skype$/);
    await chooseTypes('video_skype');
    await press('Save');
    await session.until(() => session.scenes().length === 0);
    const [{ body }] = session.requests('PUT');
    expect(body).toMatchObject({ ...times, booking_types: ['video_skype'] });
  });

  test('saves an unavailable time for all booking types if none is chosen', async () => {
    await openPeriod();
    await press(/^Booking types/);
    // "All" and single types exclude each other.
    expect(app.scenes.at(-1)!.params).toMatchObject({ exclusiveId: 'all' });
    // Finishes the picker with an empty choice, which has to reach the server as `['all']` and not
    // as an empty list.
    await chooseTypes();
    await fireEvent.changeText(screen.getByLabelText('Description'), 'Course');
    await press('Save');
    await session.until(() => session.scenes().length === 0);
    expect(session.requests('PUT')[0].body).toMatchObject({ booking_types: ['all'] });

    // Opens the same record a second time to check that a new form starts with the text that was
    // just saved.
    await screen.unmount();
    await openPeriod();
    expect(screen.getByDisplayValue('Course')).toBeTruthy();
  });

  test("keeps another session's changes to an unavailable time in fields the user hasn't edited", async () => {
    // Builds the booking types in the shape in which the server returns them, one object for each
    // type.
    const typesOf = (...types: string[]) => ({
      translator_unavailable_booking_types: types.map((booking_type) => ({ booking_type })),
    });
    // The server may store null for an empty text, and return the types in another order.
    Object.assign(period(), { description: null }, typesOf('video', 'phone'));
    await openPeriod();
    // Changes the record behind the open form, which still holds the older values. The user then
    // edits only the address, so the request must combine that address with the newer description
    // and the third type.
    Object.assign(period(), { description: 'Course' }, typesOf('video', 'phone', 'convey'));
    await fireEvent.changeText(
      screen.getByLabelText(get('ENTER_OR_SELECT_ADDRESS')),
      'Storgatan 1',
    );
    await press('Save');
    await session.until(() => session.scenes().length === 0);
    expect(session.requests('PUT')[0].body).toMatchObject({
      address: 'Storgatan 1',
      description: 'Course',
      booking_types: ['video', 'phone', 'convey'],
    });
  });

  test('shows a message instead of saving an unavailable time that was deleted elsewhere', async () => {
    await openPeriod();
    // Empties the array in place while the form is open, so the record to be saved no longer
    // exists on the server.
    session.server.data.unavailableTimes.length = 0;
    await press('Save');
    await session.until(() => session.scenes().includes('notificationModal'));
  });

  test('asks for confirmation before it deletes an unavailable time', async () => {
    await openPeriod();
    await press('Delete');
    // The form closes as soon as Delete is pressed, without waiting for the answer or the request.
    // That is why the deletion itself is awaited separately below.
    expect(session.scenes()).toEqual([]);
    expect(session.questions).toEqual(['Are you sure want to delete?']);
    await session.until(() => session.server.data.unavailableTimes.length === 0);
  });

  test('rejects an unavailable time that ends before it starts', async () => {
    const finished = jest.fn();
    // The start is one minute after the end. The form must then show its message and not call
    // `onFinished`, so the list of calls stays empty.
    const item = { from: '2030-01-05 10:01:00', to: '2030-01-05 10:00:00' };
    await render(
      <AddressSelector subject="time" item={item} onFinished={finished} />,
      session.store,
    );
    await press('Save');
    expect([session.questions, finished.mock.calls]).toEqual([['Invalid date'], []]);
  });
});

test('adds, changes and deletes a temporary location of an interpreter', async () => {
  const locations = () => session.server.data.places;
  // The simulated server may already hold locations, so the test compares with this number: one
  // more after adding, and the same again after deleting.
  const count = locations().length;
  const openList = async () => {
    await screen.unmount?.();
    await render(<TempLocation />, session.store);
    await session.until(() => !session.state().tempLocation.loading);
  };
  await render(<TempLocation />, session.store);
  await press('Add');
  await showForm();
  await press('Save');
  await session.until(() => session.scenes().length === 0);
  expect(locations()).toHaveLength(count + 1);

  await openList();
  // The location that was just added is taken to be the last in the list, as it is the last in the
  // server's data.
  await fireEvent.press(screen.getAllByRole('button', { name: /^From/ }).at(-1)!);
  await press('Update');
  await showForm();
  await fireEvent.changeText(screen.getByLabelText('Description'), 'At my sister');
  await press('Save');
  await session.until(() => session.scenes().length === 0);
  // Besides the new text, the changed location must still belong to the interpreter with id 201.
  expect(locations().at(-1)).toMatchObject({ description: 'At my sister', user_id: 201 });

  await openList();
  await fireEvent.press(screen.getAllByRole('button', { name: /^From/ }).at(-1)!);
  // This presses Delete in the list itself, since the form isn't rendered this time.
  await press('Delete');
  await session.until(() => locations().length === count);
});
