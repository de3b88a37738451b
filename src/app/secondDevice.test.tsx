import { act, screen } from '@testing-library/react-native';
import { dayjs } from '@/core/dates';
import type { SceneKey } from '@/core/sceneKeys';
import * as appState from '@/platform/appState';
import { socketio } from '@/store/socketio';
import { setUpSession } from '@/store/testing/session';
import type { Data } from '../../dev-server/data';
import { daysFromToday, formatDateTime } from '../../dev-server/clock';
import { closeApp, openApp, settle } from './testing/openApp';

const SAMIRA = 201;
const session = setUpSession({ user: SAMIRA });

const listeners = new Set<() => void>();
beforeEach(() => {
  jest.spyOn(appState, 'onForeground').mockImplementation((listener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  });
  session.store.dispatch(socketio.actions.init());
});
afterEach(async () => {
  await closeApp();
  jest.restoreAllMocks();
});

const at = (days: number, clock: string) => formatDateTime(daysFromToday(days, clock));
const absence = {
  id: 50,
  translator_id: SAMIRA,
  address: '',
  unavailable_from: at(0, '00:07'),
  unavailable_until: at(0, '23:53'),
  description: 'Holiday',
  translator_unavailable_booking_types: [{ id: 1, booking_type: 'all' }],
};
const today = new RegExp(`${dayjs().locale('en').format('D MMMM YYYY')}, Unavailable`);
const document = { id: 9, user_id: SAMIRA, name: 'diploma.pdf', display_name: 'diploma.pdf' };

const problem = { id: 2, type: 'booking_problem', type_name: 'Booking Problem' };
const withOtherType = (issue: Data['issues'][0]) => ({
  ...issue,
  id: 50,
  booking_issue: { ...issue.booking_issue, id: 850, type: problem },
});

const isShown = (label: RegExp) =>
  screen.queryAllByText(label).length + screen.queryAllByLabelText(label).length > 0;

type Change = (data: Data) => void;
test.each<[SceneKey, Change, RegExp]>([
  ['subCalendar', ({ unavailableTimes }) => unavailableTimes.push(absence), today],
  ['subUnavailabletime', ({ unavailableTimes }) => unavailableTimes.push(absence), /00:07/],
  ['dashboard', ({ issues }) => issues.push(withOtherType(issues[0])), /^Your Action Required, 3/],
  ['previousCheckins', ({ checkins }) => void (checkins[0].coordinates = '59.3,18.1'), /59\.3/],
  ['profileFileUpload', ({ documents }) => documents.push(document), /diploma/],
  ['subInbox', ({ tickets }) => void (tickets[1].title = 'Garage'), /^Garage$/],
  ['feedbacks', ({ feedback }) => feedback.forEach((each) => (each.rating = 1)), /^1\/5$/],
])('shows in %s what the user has changed on another device', async (scene, change, label) => {
  await openApp(session, [scene]);
  expect(isShown(label)).toBe(false);
  change(session.server.data);
  await act(async () => listeners.forEach((listener) => listener()));
  await settle(session);
  expect(isShown(label)).toBe(true);
});
