import { useEffect, useEffectEvent } from 'react';
import { useField, useSceneEvent } from '@/components';
import { dayjs } from '@/core/dates';
import { availableTime } from '@/store/availableTime';
import type { AvailabilityQuery } from '@/store/availableTime/service';
import { useActions, useStore } from '@/store/kit/useStore';
import { genders, knownLevels } from '../parts/levels';
import { usePreferences } from './interpreterPreferences';
import type { NewOrderForm } from './newOrder';

/**
 * In the last days of a month, also load the chances of finding an interpreter in the next month.
 */
const LAST_DAYS = 6;

const monthsAround = (date: string) => {
  const day = dayjs(date);
  const monthEnd = day.endOf('month');
  const isLate = !day.isBefore(monthEnd.subtract(LAST_DAYS, 'days'), 'day');
  const end = isLate ? day.add(1, 'month').endOf('month') : monthEnd;
  return {
    start_date: day.startOf('month').format('YYYY-MM-DD'),
    end_date: end.format('YYYY-MM-DD'),
  };
};

/**
 * The form that last requested the free times of interpreters. The times in the store are only
 * valid for this form.
 */
let requestedBy: NewOrderForm | undefined;

const noFreeTimes = { dates: [], times: [] };

export const useAvailability = (form: NewOrderForm) => {
  const languageId = useField(form, (fields) => fields.languageId);
  const type = useField(form, (fields) => fields.type);
  const date = useField(form, (fields) => fields.dueDate);
  const preferences = usePreferences(form);
  const levels = knownLevels(preferences.levelIds);
  const levelIds = levels
    .filter(({ visible }) => visible)
    .map(({ id }) => `${id},`)
    .join('');
  const {
    resetDateTimeSlots,
    getTranslatorAvailableDates,
    getTranslatorAvailableTimeSlots,
    getAssignmentProbabilties,
  } = useActions(availableTime);

  const request = (send: (query: AvailabilityQuery) => void) => {
    if (languageId === null) return;
    requestedBy = form;
    send({ booking_type: type, from_language_id: languageId, translator_level_ids: levelIds });
  };
  const loadDates = () => request(getTranslatorAvailableDates);
  const loadTimes = () =>
    request((query) => {
      getTranslatorAvailableTimeSlots({ ...query, date });
      const selectedGenders = genders().filter(({ code }) => preferences.genders.includes(code));
      getAssignmentProbabilties({
        type,
        from_language_id: query.from_language_id,
        translator_level_ids: [...selectedGenders, ...levels],
        ...monthsAround(date),
      });
    });

  useEffect(() => void resetDateTimeSlots(), [form, resetDateTimeSlots]);
  const updateDates = useEffectEvent(loadDates);
  useEffect(() => updateDates(), [form, languageId, type, levelIds]);
  const updateTimes = useEffectEvent(loadTimes);
  useEffect(() => updateTimes(), [form, languageId, type, levelIds, date]);

  // Another order form can cover this one, for example for a copied booking, and replace the free
  // times in the store: reload them when the user returns.
  useSceneEvent('focus', () => {
    if (requestedBy === form) return;
    loadDates();
    loadTimes();
  });

  const free = useStore((state) => ({
    dates: state.availableTime.dates,
    times: state.availableTime.timeSlots,
  }));
  return requestedBy === form ? free : noFreeTimes;
};
