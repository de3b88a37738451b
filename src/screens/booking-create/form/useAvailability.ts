import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent } from 'react';
import { dayjs } from '@/core/dates';
import { availableTime } from '@/store/availableTime';
import type { Wish } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';
import { useField } from '../parts/formRecord';
import { levelsOf } from '../parts/options';
import { chosenLevels, firstDayOf, type OrderFormRecord } from './fields';

/** Days in front of the month's end from which the next month is of interest, too. */
const LAST_DAYS = 6;

const monthsAround = (date: string) => {
  const end = dayjs(date).endOf('month');
  const isLate = !dayjs(date).isBefore(end.subtract(LAST_DAYS, 'days'), 'day');
  return {
    start_date: dayjs(date).startOf('month').format('YYYY-MM-DD'),
    end_date: (isLate ? dayjs(date).add(1, 'month').endOf('month') : end).format('YYYY-MM-DD'),
  };
};

/** The form that asked last: the answers in the store are about its booking, and no other's. */
let asking: OrderFormRecord | undefined;

const nothing = { dates: [], times: [] };

/** The days on which an interpreter is free, and the starts on the chosen one, for what the form says so far. */
export const useAvailability = (form: OrderFormRecord) => {
  const language = useField(form, (fields) => fields.selectedLanguage?.id);
  const type = useField(form, (fields) => fields.type);
  const date = useField(form, firstDayOf);
  const levels = useField(form, chosenLevels);
  const ids = levelsOf(levels)
    .filter(({ visible }) => visible)
    .map(({ id }) => `${id},`)
    .join('');
  const {
    resetDateTimeSlots,
    getTranslatorAvailableDates,
    getTranslatorAvailableTimeSlots,
    getAssignmentProbabilties,
  } = useActions(availableTime);

  const ask = (send: (wish: Wish) => void) => {
    if (language === undefined) return;
    asking = form;
    send({ booking_type: type, from_language_id: language, translator_level_ids: ids });
  };
  const askForDates = useEffectEvent(() => ask(getTranslatorAvailableDates));
  const askForTimes = useEffectEvent(() =>
    ask((wish) => {
      getTranslatorAvailableTimeSlots({ ...wish, date });
      const { from_language_id } = wish;
      const request = { type, from_language_id, translator_level_ids: levels };
      getAssignmentProbabilties({ ...request, ...monthsAround(date) });
    }),
  );

  useEffect(() => void resetDateTimeSlots(), [form, resetDateTimeSlots]);
  useEffect(() => askForDates(), [language, type, ids]);
  useEffect(() => askForTimes(), [language, type, ids, date]);

  // Another form, as of a copied booking, may have asked while this one was covered.
  const navigation = use(NavigationContext);
  const askAgain = useEffectEvent(() => {
    if (asking === form) return;
    askForDates();
    askForTimes();
  });
  useEffect(() => navigation?.addListener('focus', () => askAgain()), [navigation]);

  const free = useStore((state) => ({
    dates: state.availableTime.dates,
    times: state.availableTime.timeSlots,
  }));
  return asking === form ? free : nothing;
};
