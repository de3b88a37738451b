/*
 * Tests the dashboard against a test server and a real store: opening sections, accepting an
 * offer, failed loads, refreshing and changing accounts. Actions or gestures start the requests,
 * `session.until` waits for their effect on state or screen, and the assertions then look at
 * buttons, request lines and opened scenes. Headings are found by their accessibility label, which
 * contains both title and count.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { until } from '@/store/testing/session';
import { user } from '@/store/user';
import { setUpInterpreter, pullToRefresh } from '../testing/interpreterSession';
import { TodaysDashboard } from './TodaysDashboard';

const session = setUpInterpreter();

/**
 * Matches the start of the label, because the count after the title varies.
 */
const toggle = (name: RegExp) => fireEvent.press(screen.getByRole('button', { name }));
/**
 * Returns the labels of the expanded headings. The report heading can't appear here, since it has
 * no expanded state.
 */
const openSections = () =>
  screen
    .getAllByRole('button')
    .filter(({ props }) => props.accessibilityState?.expanded)
    .map(({ props }) => props.accessibilityLabel);

test('opens one dashboard section at a time, without loading the bookings again', async () => {
  const { getNeedFeedback, getPotentialBooking } = bookings.actions;
  session.store.dispatch(getPotentialBooking());
  session.store.dispatch(getNeedFeedback());
  session.store.dispatch(blogs.actions.getBlogs());
  session.store.dispatch(user.actions.getMyIssues());
  // Loads everything before rendering, so that the count of requests taken below isn't changed by
  // an answer or request that is still under way.
  await session.until(
    () => session.state().blogs.blogs.meta && session.state().user.myIssues.surveys,
  );
  await session.until(() => session.state().bookings.needFeedback.length);
  await session.until(() => session.state().bookings.potentialBookings.normal.length);
  const before = session.requests('/bookings').length;
  await render(<TodaysDashboard />, session.store);
  screen.getByText(/^Welcome Samira Haddad/);
  expect(openSections()).toEqual([]);

  // Reporting has its own screen, so this press adds a scene and leaves no section open.
  await toggle(/^Bookings to report on/);
  await toggle(/^Your Action Required/);
  await fireEvent.press(screen.getByText(/Surveys/));
  await toggle(/^New potential bookings/);
  screen.getByText('5009');
  // Opening the offers must have closed the actions section, whose rows included the surveys.
  expect(screen.queryByText(/Surveys/)).toBeNull();
  expect(openSections()).toEqual([expect.stringMatching(/^New potential/)]);
  await toggle(/^New potential bookings/);
  expect(openSections()).toEqual([]);
  expect(session.scenes()).toEqual(['bookingToReportOn', 'surveys']);
  // Opening and closing sections works on the stored lists, so the number of booking requests
  // stays as it was before rendering.
  expect(session.requests('/bookings')).toHaveLength(before);
});

test("accepts an offer without checking for conflicts, and shows the server's rejection", async () => {
  await render(<TodaysDashboard />, session.store);
  await act(() => session.store.dispatch(bookings.actions.getPotentialBooking()));
  await session.until(() => session.state().bookings.potentialBookings.normal.length);
  await toggle(/^New potential bookings/);
  const offers = screen.getAllByRole('button', { name: 'Accept booking' });
  // The second offer is the one with id 5009. A separate conflict check for that booking would
  // show up as an additional request line below.
  await fireEvent.press(offers[1]);
  await session.until(() => session.scenes().includes('notificationModal'));
  expect(session.requestLines('/5009/')).toEqual(['POST /core/bookings/5009/accept']);
});

test("shows an error instead of a count for dashboard sections that couldn't be loaded", async () => {
  // Lets the loads of offers and issues fail. Both failures must be stored before rendering, and
  // the refresh further down has to succeed for the error to disappear.
  session.server.fail(/potential|my-issues/, 500, {}, 2);
  session.store.dispatch(bookings.actions.getPotentialBooking());
  session.store.dispatch(user.actions.getMyIssues());
  await until(() => Object.keys(session.state().loads.failed).length === 2);
  await render(<TodaysDashboard />, session.store);
  screen.getByText(/problem with your connection/);
  screen.getByRole('button', { name: /^New potential bookings, There/ });
  // The feedback list is empty too, but its load hasn't failed, so the heading shows 0 instead of
  // the error.
  screen.getByRole('button', { name: /^Give your feedback, 0/ });
  await toggle(/^New potential bookings/);
  // An offers list that couldn't be loaded must not be presented as one without offers.
  expect(screen.queryByText(/no available bookings/)).toBeNull();
  await pullToRefresh();
  await session.until(() => !screen.queryByText(/problem with your connection/));
  screen.getByRole('button', { name: /^New potential bookings, [1-9]/ });
});

test('loads new surveys on refresh', async () => {
  const samira = session.server.data.people.find(({ id }) => id === 201)!;
  const { survey } = samira;
  // Emptied before signing in, so that the profile arrives without surveys and the heading starts
  // at 0. The surveys are put back just before the refresh, which is then the only way for them to
  // appear.
  samira.survey = [];
  await session.signIn(201);
  await render(<TodaysDashboard />, session.store);
  await session.until(() => screen.queryByRole('button', { name: /^Your Action Required, 0/ }));
  samira.survey = survey;
  await pullToRefresh();
  await session.until(() => session.state().user.myIssues.surveys);
});

test('neither shows nor requests offers for a customer', async () => {
  await session.signIn(101);
  await render(<TodaysDashboard />, session.store);
  expect(screen.queryByText('New potential bookings')).toBeNull();
  await pullToRefresh();
  // The refresh dispatches feedback and news after the point where it would ask for offers. Once
  // both requests have been sent, a missing offers request isn't merely late.
  await session.until(
    () => session.requestLines('needs-feedback').length && session.requestLines('/blog').length,
  );
  expect(session.requestLines('/potential')).toEqual([]);
});

test('checks again whether the interpreter is employed when another account signs in', async () => {
  await render(<TodaysDashboard />, session.store);
  // The strict comparison waits for a real answer: a status that is still unset doesn't count as
  // not employed.
  await session.until(() => session.state().user.userEmploymentStatus === false);
  await act(() => session.signIn(202));
  await session.until(() => session.state().user.userEmploymentStatus === true);
});
