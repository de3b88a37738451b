/*
 * Renders the courses against a test session whose server data is edited first, then adds a course
 * and requests the user's details again to see the screen follow.
 */
import { act, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { setUpSession } from '@/store/testing/session';
import { MyCourses } from './MyCourses';

const session = setUpSession();

test('shows passed courses even if they have no badge', async () => {
  const samira = session.server.data.people.find(({ id }) => id === 201)!;
  // The course without a badge must appear although a record without training and a null record
  // stand beside it.
  samira.training_records = [
    { id: 1, training: { name: 'Tolketik', badge_url: '' } },
    { id: 2, training: null },
    null,
  ];
  await render(<MyCourses />, session.store);
  await waitUntil(() => screen.queryByText('Tolketik'));
  samira.training_records.push({ id: 3, training: { name: 'Juridik', badge_url: 'https://a/b' } });
  await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
  await waitUntil(() => screen.queryByText('Juridik'));
});
