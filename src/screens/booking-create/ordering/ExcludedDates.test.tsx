import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs, dayOf } from '@/core/dates';
import { get } from '@/i18n';
import { ExcludedDates } from './ExcludedDates';
import { createOrderForm, newOrder } from './newOrder';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('excludes a date from a series as soon as it is tapped', async () => {
  const form = createOrderForm(newOrder('recurring'));
  await render(<ExcludedDates form={form} />);
  await press(get('EXCLUDED_RECURRING_DATES'));
  await press(dayjs().locale('en').format('dddd LL'));
  expect(form.get().excludedRecurringDates).toEqual([dayOf()]);
});

test('scrolls to the calendar of excluded dates when it opens, but not when it moves', async () => {
  const scrollTo = jest.fn();
  const form = createOrderForm(newOrder('recurring'));
  await render(<ExcludedDates form={form} onCalendar={scrollTo} />);
  const openCalendar = () => press(get('EXCLUDED_RECURRING_DATES'));
  const moveCalendar = (y: number) =>
    fireEvent(screen.getByText(get('OK')), 'layout', { nativeEvent: { layout: { y } } });
  await openCalendar();
  await moveCalendar(900);
  await moveCalendar(980);
  await press(get('OK'));
  await openCalendar();
  await moveCalendar(700);
  expect(scrollTo.mock.calls).toEqual([[900], [700]]);
});
