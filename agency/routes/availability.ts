/*
 * Answers when interpreters of a language are free, judging by their schedules alone. `freeHours`
 * does the work for all three routes: one keeps the coming days that have any hours, one lists the
 * hours of a single date, and one turns them into a probability for each day. The wished type and
 * levels are accepted but do not change the result.
 */
import { day, daysFromToday } from '../clock.ts';
import type { Data } from '../data.ts';
import { type Desk, ok } from '../desk.ts';

/**
 * Noon in local time keeps the weekday that of the given date.
 */
const weekday = (date: string) =>
  new Date(`${date}T12:00:00`).toLocaleDateString('en-GB', { weekday: 'long' });

/** The hours of that day in which interpreters of the language say that they are free. */
function freeHours(data: Data, language: unknown, date: string) {
  const speakers = data.people.filter((each) =>
    each.languages.some((own) => own.language_id === Number(language)),
  );
  // Both ends of a schedule's period count. A weekday that the schedule lacks gives undefined and
  // is dropped with the inactive ones. Equal hours of two interpreters appear twice.
  return data.schedules
    .filter(
      (each) =>
        speakers.some(({ id }) => id === each.translator_id) &&
        each.start_date <= date &&
        date <= each.end_date,
    )
    .map((each) => each.translatorSchedule[weekday(date)])
    .filter((each) => each?.active)
    .flatMap((each) => each.day_schedule)
    .map(({ start_time, end_time }) => ({ start_time, end_time }));
}

/** When a customer has good chances to get an interpreter. */
export function availability(desk: Desk) {
  const core = '/api/v3/core';
  const wish = ['booking_type', 'from_language_id', 'translator_level_ids'];

  desk.on(
    'GET',
    `${core}/booking-dates-with-available-timeslots`,
    { query: wish },
    ({ data, query }) => {
      // Today is the first of the 30 days, and the last is 29 days ahead.
      const days = Array.from({ length: 30 }, (_, ahead) => day(daysFromToday(ahead)));
      const { from_language_id } = query.plain;
      return ok({ dates: days.filter((date) => freeHours(data, from_language_id, date).length) });
    },
  );
  desk.on(
    'GET',
    `${core}/available-timeslots-by-date`,
    { query: [...wish, 'date'] },
    ({ data, query }) =>
      ok({ timeslots: freeHours(data, query.plain.from_language_id, query.plain.date) }),
  );
  desk.on(
    'POST',
    `${core}/bookings/calculate-probabilities-by-dates`,
    {
      body: ['type', 'from_language_id', 'translator_level_ids', 'start_date', 'end_date'],
      required: ['type', 'from_language_id', 'start_date', 'end_date'],
    },
    ({ data, body }) => {
      const odds: Record<string, number> = {};
      const date = new Date(`${body.start_date}T12:00:00`);
      // The end date is included; an end before the start gives no odds. One free interval is
      // enough for 0.9.
      for (; day(date) <= body.end_date; date.setDate(date.getDate() + 1))
        odds[day(date)] = freeHours(data, body.from_language_id, day(date)).length ? 0.9 : 0.4;
      return ok({ assignment_probabilities: odds });
    },
  );
}
