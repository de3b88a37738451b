/*
 * Tells customers when interpreters for a language are free: which of the coming days, which times
 * on one day, and how likely a booking is to be filled on each day of a period. All three routes
 * rest on one search through the working hours of the people who have the language.
 */
import { type Api, ok } from '../api.ts';
import { formatDate, daysFromToday } from '../clock.ts';
import type { Data } from '../data.ts';
import { findWorkingHours } from '../schedule.ts';

/**
 * Pools the hours of everyone with the language, without merging equal ones. The language arrives
 * as text from a query, hence `Number`; if it is undefined, it becomes NaN and matches nobody.
 */
const findFreeHours = (data: Data, language: unknown, date: string, type: string) =>
  data.people
    .filter((each) => each.languages.some((own) => own.language_id === Number(language)))
    .flatMap(({ id }) => findWorkingHours(data, id, date, type) ?? []);

export function addAvailabilityRoutes(api: Api) {
  const core = '/api/v3/core';
  const orderQuery = ['booking_type', 'from_language_id', 'translator_level_ids'];

  api.on(
    'GET',
    `${core}/booking-dates-with-available-timeslots`,
    { query: orderQuery },
    ({ data, query }) => {
      // Covers today and the 29 days after it.
      const days = Array.from({ length: 30 }, (_, ahead) => formatDate(daysFromToday(ahead)));
      const { from_language_id, booking_type } = query.plain;
      const isFree = (date: string) =>
        findFreeHours(data, from_language_id, date, booking_type).length;
      return ok({ dates: days.filter(isFree) });
    },
  );
  api.on(
    'GET',
    `${core}/available-timeslots-by-date`,
    { query: [...orderQuery, 'date'] },
    ({ data, query: { plain } }) =>
      ok({
        timeslots: findFreeHours(data, plain.from_language_id, plain.date, plain.booking_type),
      }),
  );
  api.on(
    'POST',
    `${core}/bookings/calculate-probabilities-by-dates`,
    {
      body: ['type', 'from_language_id', 'translator_level_ids', 'start_date', 'end_date'],
      required: ['type', 'from_language_id', 'start_date', 'end_date'],
    },
    ({ data, body }) => {
      const assignment_probabilities: Record<string, number> = {};
      // Starting at noon keeps the date clear of midnight, so a change to or from daylight saving
      // time can't push it into a neighbouring day.
      const date = new Date(`${body.start_date}T12:00:00`);
      // Includes the end date. If the end lies before the start, the result is empty.
      while (formatDate(date) <= body.end_date) {
        const day = formatDate(date);
        const hours = findFreeHours(data, body.from_language_id, day, body.type);
        // The figures are fixed: a three-day period with free hours only on the second day gives
        // 0.4, 0.9 and 0.4.
        assignment_probabilities[day] = hours.length ? 0.9 : 0.4;
        date.setDate(date.getDate() + 1);
      }
      return ok({ assignment_probabilities });
    },
  );
}
