import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { waitUntil } from '@/components/testing/waitUntil';
import { app } from '@/core/testing/app';
import { JitsiMeetComponent } from './JitsiMeetComponent';

const scenes = () => app.scenes.map(({ key }) => key);
const enter = (jitsiUrl: string, role: object) => {
  app.scenes.push({ key: 'jitsi' });
  return render(<JitsiMeetComponent jitsiUrl={jitsiUrl} user="Eve" email={null} {...role} />);
};

test.each([
  ['a customer', 'customerMyBooking', { isCustomer: true }],
  ['an interpreter', 'translatorMyBooking', { isTranslator: true }],
  ['a guest', 'root', {}],
])('takes %s to the scene "%s" when the meeting ends', async (_user, list, role) => {
  await enter('https://meet.example/room-1', role);
  const message = { nativeEvent: { data: 'ended' } };
  await fireEvent(screen.getByTestId('webview'), 'message', message);
  await fireEvent(screen.getByTestId('webview'), 'message', message);
  expect(scenes()).toEqual([list]);
});

test("closes the screen with a message if the video meeting can't start", async () => {
  await enter('no room', { isCustomer: true });
  expect(scenes()).toEqual(['customerMyBooking']);
  await waitUntil(() => scenes().includes('notificationModal'));
});
