import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { blogs } from '@/store/blogs';
import { bookings } from '@/store/bookings';
import { until } from '@/store/testing/session';
import { user } from '@/store/user';
import { openInterpreter, pull } from '../testing/phone';
import { TodaysDashboard } from './TodaysDashboard';

const phone = openInterpreter();

const toggle = (name: RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const openSections = () =>
  screen
    .getAllByRole('button')
    .filter(({ props }) => props.accessibilityState?.expanded)
    .map(({ props }) => props.accessibilityLabel);

test('an interpreter finds what waits, one section at a time', async () => {
  const { getNeedFeedback, getPotentialBooking } = bookings.actions;
  phone.store.dispatch(getPotentialBooking());
  phone.store.dispatch(getNeedFeedback());
  phone.store.dispatch(blogs.actions.getBlogs());
  phone.store.dispatch(user.actions.getMyIssues());
  await phone.until(() => phone.state().blogs.blogs.meta && phone.state().user.myIssues.surveys);
  await phone.until(() => phone.state().bookings.needFeedback.length);
  await phone.until(() => phone.state().bookings.potentialBookings.normal.length);
  const before = phone.asked('/bookings').length;
  await render(<TodaysDashboard />, phone.store);
  screen.getByText(/^Welcome Samira Haddad/);
  expect(openSections()).toEqual([]);

  await toggle(/^Bookings to report on/);
  await toggle(/^Your Action Required/);
  await fireEvent.press(screen.getByText(/Surveys/));
  await toggle(/^New potential bookings/);
  screen.getByText('5009');
  expect(screen.queryByText(/Surveys/)).toBeNull();
  expect(openSections()).toEqual([expect.stringMatching(/^New potential/)]);
  await toggle(/^New potential bookings/);
  expect(openSections()).toEqual([]);
  expect(phone.scenes()).toEqual(['bookingToReportOn', 'surveys']);
  expect(phone.asked('/bookings')).toHaveLength(before);
});

test('an offer is accepted here without looking for conflicts, and a refusal is said', async () => {
  await render(<TodaysDashboard />, phone.store);
  await act(() => phone.store.dispatch(bookings.actions.getPotentialBooking()));
  await phone.until(() => phone.state().bookings.potentialBookings.normal.length);
  await toggle(/^New potential bookings/);
  const offers = screen.getAllByRole('button', { name: 'Accept booking' });
  await fireEvent.press(offers[1]);
  await phone.until(() => phone.scenes().includes('notificationModal'));
  expect(phone.requests('/5009/')).toEqual(['POST /core/bookings/5009/accept']);
});

test('what did not come is told, also from before, and isn’t counted as nothing', async () => {
  phone.agency.fail(/potential|my-issues/, 500, {}, 2);
  phone.store.dispatch(bookings.actions.getPotentialBooking());
  phone.store.dispatch(user.actions.getMyIssues());
  await until(() => Object.keys(phone.state().loads.failed).length === 2);
  await render(<TodaysDashboard />, phone.store);
  screen.getByText(/problem with your connection/);
  screen.getByRole('button', { name: /^New potential bookings, There/ });
  screen.getByRole('button', { name: /^Give your feedback, 0/ });
  await toggle(/^New potential bookings/);
  expect(screen.queryByText(/no available bookings/)).toBeNull();
  await pull();
  await phone.until(() => !screen.queryByText(/problem with your connection/));
  screen.getByRole('button', { name: /^New potential bookings, [1-9]/ });
});

test('a refresh finds the surveys that have come since', async () => {
  const samira = phone.agency.data.people.find(({ id }) => id === 201)!;
  const { survey } = samira;
  samira.survey = [];
  await phone.signIn(201);
  await render(<TodaysDashboard />, phone.store);
  await phone.until(() => screen.queryByRole('button', { name: /^Your Action Required, 0/ }));
  samira.survey = survey;
  await pull();
  await phone.until(() => phone.state().user.myIssues.surveys);
});

test('a customer has no offers, and asks for none', async () => {
  await phone.signIn(101);
  await render(<TodaysDashboard />, phone.store);
  expect(screen.queryByText('New potential bookings')).toBeNull();
  await pull();
  await phone.until(
    () => phone.requests('needs-feedback').length && phone.requests('/blog').length,
  );
  expect(phone.requests('/potential')).toEqual([]);
});

test('each new profile tells anew whether the interpreter is employed', async () => {
  await render(<TodaysDashboard />, phone.store);
  await phone.until(() => phone.state().user.userEmploymentStatus === false);
  await act(() => phone.signIn(202));
  await phone.until(() => phone.state().user.userEmploymentStatus === true);
});
