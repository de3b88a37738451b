import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import { until } from '@/store/testing/session';
import { EditTextTranslation } from './EditTextTranslation';
import { press, setUpCustomer, waitForScene } from './testing/translationSession';

const session = setUpCustomer();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
const day = dayjs().add(9, 'days').format('YYYY-MM-DD');

const addOrder = (changes = {}) => {
  const { bookings, files } = session.server.data;
  const example = bookings.find(({ text_translation: text }) => text?.files.length)!;
  const [file] = example.text_translation!.files;
  const documents = [1, 2].map((id) => ({ ...file, id: 900 + id, name: `Brev ${id}.pdf` }));
  expect(files.length).toBeGreaterThan(0);
  return session.addBooking({
    type: 'text_translation',
    customer_id: 101,
    from_language_id: 72,
    to_language_id: 3,
    due: `${day} 12:00:00`,
    duration: 10,
    language_pair_levels: ['certified'],
    notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
    text_translation: {
      ...example.text_translation!,
      id: 990,
      descriptions: 'Journal',
      phone: '0701740607',
      additional_text: null,
      is_confidential: true,
      files: documents,
    },
    ...changes,
  });
};
const open = async ({ id, type, status_id }: ReturnType<typeof addOrder>) => {
  app.scenes.push({ key: 'subCustomerMyBooking' }, { key: 'editTextTranslation' });
  await render(<EditTextTranslation booking={{ id, type, status_id } as Booking} />, session.store);
  await screen.findByText(get('BOOKER_NAME'));
};
const remove = async (name: string) => {
  await press('button', `${get('DELETE')}, ${name}`);
  await act(() => alert.mock.lastCall![2]!.at(-1)!.onPress!());
};
const save = async () => {
  await press('button', get('SAVE'));
  await act(() => until(() => app.scenes.at(-1)!.params?.notificationType === 'success'));
};
const changes = () =>
  session.requestLines().filter((request) => /^(DELETE|PUT .*core)/.test(request));
const savePattern = /PUT .*core.bookings/;
const saveAndReadMessage = async () => {
  await press('button', get('SAVE'));
  await waitForScene('notificationModal');
  return app.scenes.pop()!.params!.label;
};

test('changes only the documents of a translation that were added or removed in the form', async () => {
  const booking = addOrder();
  const before = structuredClone(booking);
  await open(booking);
  expect(screen.getAllByText(`120 ${get('WORDS')}`)).toHaveLength(2);
  await remove('Brev 1.pdf');
  await session.attach('nytt.txt', 100);
  expect(changes()).toEqual([]);
  // Another user adds a document to the order while this form is open.
  const [file] = booking.text_translation!.files;
  booking.text_translation!.files.push({ ...file, id: 903, name: 'Brev 3.pdf' });
  await save();
  expect(changes()).toEqual([
    `PUT /core/bookings/${booking.id}`,
    'DELETE /core/text-translations/990/delete-file/901',
  ]);
  const { files, ...text } = booking.text_translation!;
  expect(files.map(({ name }) => name)).toEqual(['Brev 2.pdf', 'Brev 3.pdf', 'nytt.txt']);
  expect(text).toEqual({
    ...before.text_translation,
    files: undefined,
    words_amount: text.words_amount,
  });
  expect(booking).toMatchObject({ due: before.due, language_pair_levels: ['certified'] });
});

test('keeps the documents of a translation if the server rejects the changes to it', async () => {
  const booking = addOrder();
  const documents = () => booking.text_translation!.files.map(({ name }) => name);
  await open(booking);
  await session.attach('nytt.txt', 100);
  await remove('Brev 1.pdf');
  session.server.fail(savePattern, 422, { message: 'Not now' }, 1);
  expect(await saveAndReadMessage()).toBe('Not now');
  expect(documents()).toEqual(['Brev 1.pdf', 'Brev 2.pdf']);
  // The document is deleted although the response is lost: no error is shown.
  session.server.dropResponses('DELETE', 1);
  await save();
  expect(documents()).toEqual(['Brev 2.pdf', 'nytt.txt']);
});

test("warns that a translation wasn't saved, even if a colleague has changed it meanwhile", async () => {
  const booking = addOrder();
  await open(booking);
  const known = { ...booking, updated_at: '2020-01-01 10:00:00' } as unknown as Booking;
  session.store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: known });
  await session.attach('nytt.txt', 100);
  session.server.fail(savePattern, 0, '');
  await press('button', get('SAVE'));
  // Back doesn't close the form while it is being saved: the new document would be lost.
  await press('button', /back/i);
  await waitForScene('notificationModal');
  expect(app.scenes.at(-1)!.params!.notificationType).toBe('warning');
  expect(app.scenes.at(-2)!.key).toBe('editTextTranslation');
});

test('shows the reason when the server rejects a retried change to a translation', async () => {
  const booking = addOrder();
  await open(booking);
  await session.attach('nytt.txt', 100);
  await act(() => session.sendWithLostResponse(savePattern, () => press('button', get('SAVE'))));
  await waitForScene('notificationModal');
  expect(app.scenes.pop()!.params!.label).toBe(get('NETWORK_ERROR'));
  expect(booking.text_translation!.files).toHaveLength(3);
  session.server.clearFaults();
  await fireEvent.changeText(screen.getByLabelText(get('DESCRIPTION_OF_TEXT')), 'Dom');
  session.server.fail(savePattern, 422, { message: 'Not now' }, 1);
  expect(await saveAndReadMessage()).toBe('Not now');
  await save();
  expect(booking.text_translation!.files).toHaveLength(3);
});

test('keeps the text of a translation unchanged once an interpreter has accepted the order', async () => {
  const booking = addOrder({ status_id: 2, translator_id: 201 });
  Object.assign(booking.text_translation!, { additional_text: 'En journal', words_amount: 2 });
  const before = structuredClone(booking.text_translation);
  await open(booking);
  expect(screen.queryByText(get('DESCRIPTION_OF_TEXT'))).toBeNull();
  await fireEvent.changeText(screen.getByLabelText(get('REFERENCE')), '4B');
  await save();
  expect(booking).toMatchObject({ reference: '4B', text_translation: before });
});
