import { registerRootComponent } from 'expo';
import { Provider } from 'react-redux';
import { MonthlyCalendar } from '@/components';
import { busyCalendar } from '@/components/showcase/busyCalendar';
import { store } from '@/store';

const isFull = Number(new URLSearchParams(location.search).get('rows')) > 10;
const allEvents = busyCalendar();
const events = isFull ? allEvents : Object.fromEntries(Object.entries(allEvents).slice(0, 3));
const markedDates = Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }]));

/**
 * If `rows` in the URL is above 10, shows events on every day except Sunday. Otherwise, shows
 * events on three days only.
 */
registerRootComponent(() => (
  <Provider store={store}>
    <MonthlyCalendar
      events={events}
      markedDates={markedDates}
      sync={false}
      syncWithNativeCalender={() => {}}
      unsyncNativCalender={() => {}}
    />
  </Provider>
));
