import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpInterpreter } from '../testing/interpreterSession';
import { AddressSelector } from './AddressSelector';
import { TempLocation, UnavailableTime } from './periods';

const session = setUpInterpreter();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

/** Draws the form that a screen has opened, in its place. */
const showForm = async () => {
  expect(session.scenes().at(-1)).toBe('addressSelector');
  const params = app.scenes.at(-1)!.params as Parameters<typeof AddressSelector>[0];
  await screen.unmount();
  await render(<AddressSelector {...params} />, session.store);
};
const choose = (...ids: string[]) =>
  act(async () => app.scenes.pop()!.params!.onFinish(ids.map((id) => ({ id, name: id }))));

describe('a time away', () => {
  const period = () => session.server.data.unavailableTimes[0];
  const openPeriod = async () => {
    await render(<UnavailableTime />, session.store);
    await session.until(() => session.state().unavailableTime.data.length);
    await press(/^From/);
    await press('Update');
    await showForm();
  };

  test('that is changed keeps its seconds, and loses the types that are taken out', async () => {
    const times = {
      unavailable_from: '2030-01-05 10:00:07',
      unavailable_until: '2030-01-05 15:00:08',
    };
    const types = ['phone', 'video_skype'].map((booking_type) => ({ booking_type }));
    Object.assign(period(), times, { translator_unavailable_booking_types: types });
    await openPeriod();
    await press(/^Booking types, Phone, video_skype$/);
    await choose('video_skype');
    await press('Save');
    await session.until(() => session.scenes().length === 0);
    const [{ body }] = session.requests('PUT');
    expect(body).toMatchObject({ ...times, booking_types: ['video_skype'] });
  });

  test('stands for all types when none remains, and is offered as it has become', async () => {
    await openPeriod();
    await press(/^Booking types/);
    await choose();
    await fireEvent.changeText(screen.getByLabelText('Description'), 'Course');
    await press('Save');
    await session.until(() => session.scenes().length === 0);
    expect(session.requests('PUT')[0].body).toMatchObject({ booking_types: ['all'] });

    await screen.unmount();
    await openPeriod();
    expect(screen.getByDisplayValue('Course')).toBeTruthy();
  });

  test('keeps what another phone has made of what was left alone here', async () => {
    const typesOf = (...types: string[]) => ({
      translator_unavailable_booking_types: types.map((booking_type) => ({ booking_type })),
    });
    // The agency may keep nothing for an empty text, and types in an order of its own.
    Object.assign(period(), { description: null }, typesOf('video', 'phone'));
    await openPeriod();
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

  test('that was removed elsewhere isn’t called saved', async () => {
    await openPeriod();
    session.server.data.unavailableTimes.length = 0;
    await press('Save');
    await session.until(() => session.scenes().includes('notificationModal'));
  });

  test('is asked about, and deleted, after its form has closed', async () => {
    await openPeriod();
    await press('Delete');
    expect(session.scenes()).toEqual([]);
    expect(session.questions).toEqual(['Are you sure want to delete?']);
    await session.until(() => session.server.data.unavailableTimes.length === 0);
  });

  test('does not end before it starts', async () => {
    const finished = jest.fn();
    const item = { from: '2030-01-05 10:01:00', to: '2030-01-05 10:00:00' };
    await render(<AddressSelector item={item} onFinished={finished} />, session.store);
    await press('Save');
    expect([session.questions, finished.mock.calls]).toEqual([['Invalid date'], []]);
  });
});

test('a place is added, changed and deleted', async () => {
  const places = () => session.server.data.places;
  const count = places().length;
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
  expect(places()).toHaveLength(count + 1);

  await openList();
  await fireEvent.press(screen.getAllByRole('button', { name: /^From/ }).at(-1)!);
  await press('Update');
  await showForm();
  await fireEvent.changeText(screen.getByLabelText('Description'), 'At my sister');
  await press('Save');
  await session.until(() => session.scenes().length === 0);
  expect(places().at(-1)).toMatchObject({ description: 'At my sister', user_id: 201 });

  await openList();
  await fireEvent.press(screen.getAllByRole('button', { name: /^From/ }).at(-1)!);
  await press('Delete');
  await session.until(() => places().length === count);
});
