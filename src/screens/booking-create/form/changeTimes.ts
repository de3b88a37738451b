/*
 * Writes a new start or end into the form and marks the times as chosen, after which keepUp no
 * longer moves them.
 */
import { askFirst } from '@/core/askFirst';
import { get } from '@/i18n';
import { laterBy } from '../parts/times';
import type { OrderFields, OrderFormRecord } from './fields';

const HOUR = 60;

/** The alternative times are as long as the booking: when that changes they go, if the customer agrees. */
const change = (form: OrderFormRecord, changes: Partial<OrderFields>) => {
  const times = { ...changes, isTimeChosen: true };
  if (!form.get().time_slots.length) return form.set(times);
  askFirst(
    get('CHANGE_IN_DURATION_WARNING'),
    () => form.set({ ...times, time_slots: [], showSuggestedTimes: false }),
    { yes: get('OK'), no: get('CANCEL') },
  );
};

export const changeStart = (form: OrderFormRecord, time: string) => {
  // Picking the time already shown still counts as choosing it. A different start resets the end
  // to an hour later, so 14:00 brings 15:00 whatever the length was before.
  if (time === form.get().selectedDueTime) form.set({ isTimeChosen: true });
  else change(form, { selectedDueTime: time, selectedEndTime: laterBy(HOUR, time) });
};

export const changeEnd = (form: OrderFormRecord, time: string) => {
  if (time === form.get().selectedEndTime) form.set({ isTimeChosen: true });
  else change(form, { selectedEndTime: time });
};
