import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { laterBy } from '../parts/times';
import type { OrderFields, OrderFormRecord } from './fields';

const HOUR = 60;

/** The alternative times are as long as the booking: when that changes they go, if the customer agrees. */
const change = (form: OrderFormRecord, changes: Partial<OrderFields>) => {
  const times = { ...changes, isTimeChosen: true };
  if (!form.get().time_slots.length) return form.set(times);
  showAlert(get('APP_NAME'), get('CHANGE_IN_DURATION_WARNING'), [
    { text: get('CANCEL'), style: 'cancel' },
    {
      text: get('OK'),
      onPress: () => form.set({ ...times, time_slots: [], showSuggestedTimes: false }),
    },
  ]);
};

export const changeStart = (form: OrderFormRecord, time: string) => {
  if (time === form.get().selectedDueTime) form.set({ isTimeChosen: true });
  else change(form, { selectedDueTime: time, selectedEndTime: laterBy(HOUR, time) });
};

export const changeEnd = (form: OrderFormRecord, time: string) => {
  if (time === form.get().selectedEndTime) form.set({ isTimeChosen: true });
  else change(form, { selectedEndTime: time });
};
