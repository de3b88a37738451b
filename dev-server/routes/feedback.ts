/*
 * Stores feedback on bookings, tells the recipient about it, lists what a user has received and
 * calculates an interpreter's statistics. A new entry is saved first, then its rating decides on
 * the push message and on a question from staff. The list and the statistics are worked out from
 * `data.feedback` and `data.bookings` on each request, so there are no counters to keep in step.
 */
import { type Api, ok, type RequestContext } from '../api.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { formatDateTime } from '../clock.ts';
import { askAboutBooking } from '../controls/messageControls.ts';
import type { Data, Feedback } from '../data.ts';
import { rejection } from '../errors.ts';
import { findById, nextId } from '../lists.ts';
import { notify } from '../notify.ts';
import { paginate, sortByQuery } from '../paging.ts';
import type { Person } from '../seed/people.ts';
import { languageName } from '../seed/reference.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { serializeContact } from '../serializePeople.ts';
import { findBooking } from './bookings.ts';

function addFeedback(api: Api, context: RequestContext): Feedback {
  const { data, me, body } = context;
  const booking = findBooking(context);
  // Both ids must match, so the customer and the interpreter can each give feedback once on the
  // same booking.
  const hasFeedback = data.feedback.some(
    (each) => each.booking_id === booking.id && each.review_from_id === me.id,
  );
  if (hasFeedback) throw rejection(['You have already given feedback on this booking.']);
  const feedback: Feedback = {
    id: nextId(data.feedback),
    booking_id: booking.id,
    rating: Number(body.rating),
    comment: body.comment ?? '',
    review_from_id: me.id,
    review_to_id: Number(body.review_to_id),
    is_rejected: 0,
    updated_at: formatDateTime(new Date()),
  };
  data.feedback.push(feedback);

  const recipient = findById(data.people, feedback.review_to_id);
  // The feedback is already saved, so an unknown recipient only means that nobody is notified. The
  // request still succeeds.
  if (!recipient) return feedback;
  const { rating, comment } = feedback;
  // The name depends on the sender: feedback from a customer uses the first one, other feedback
  // the one that ends in "to-customer".
  const positivePush = me.customer_data ? 'positive-rating' : 'positive-rating-to-customer';
  // The notification is sent for each rating, the push only for high ones. A 4 adds the push, a 3
  // adds nothing, and a 2 for an interpreter leads to the question from staff below.
  notify(api, recipient, booking, {
    event: 'feedback.created',
    notification: 'feedback.created',
    details: { rating },
    push: rating > 3 ? positivePush : undefined,
    payload: { booking_id: booking.id, rating, comment },
  });
  // After bad feedback, staff ask the interpreter what happened.
  if (rating < 3 && recipient.translator_data) askAboutBooking(api, recipient, booking, comment);
  return feedback;
}

/** Counts the interpreter's bookings in a period. Dates are "YYYY-MM-DD". */
function createStatistics(data: Data, me: Person, from: string, to: string) {
  // Dates in this format sort correctly as text, and both ends of the period count. The cut to ten
  // characters keeps the last day in: "2030-01-31 23:30" as a whole would sort after "2030-01-31"
  // and be left out.
  const bookings = data.bookings.filter(
    ({ translator_id, due }) =>
      translator_id === me.id && due.slice(0, 10) >= from && due.slice(0, 10) <= to,
  );
  // Each rating takes along the type of its booking, which the grouping below needs. Feedback that
  // the interpreter gave to others doesn't count.
  const ratings = bookings.flatMap(({ id, type }) =>
    data.feedback
      .filter((each) => each.booking_id === id && each.review_to_id === me.id)
      .map(({ rating }) => ({ type, isLow: rating < 3 })),
  );
  // Whatever isn't low counts as positive: of the ratings 5, 3 and 2, one is low and two are
  // positive.
  const lowRatings = ratings.filter(({ isLow }) => isLow);
  const countType = (list: { type: string }[], type: string) =>
    list.filter((each) => each.type === type).length;
  // Simplified: the interpreter has accepted every second offer.
  const countOffers = (list: Booking[]) => ({ received: list.length * 2, accepted: list.length });
  // Languages appear in the order of their first booking in the data, not by their number of
  // bookings.
  const languageIds = [...new Set(bookings.map((each) => each.from_language_id))];
  // Exclusive and non-exclusive offers add up to the total, while emergencies are part of either.
  // With three bookings, one of them for specific interpreters, the received offers are 6 in
  // total, 2 exclusive and 4 non-exclusive.
  return {
    ...countOffers(bookings),
    emergency: countOffers(bookings.filter((each) => each.is_immediate)),
    exclusive: countOffers(bookings.filter((each) => each.specific_translator_ids.length)),
    non_exclusive: countOffers(bookings.filter((each) => !each.specific_translator_ids.length)),
    booking_type: {
      phone: countType(bookings, 'phone'),
      physical: countType(bookings, 'physical'),
      video: countType(bookings, 'video'),
      text: countType(bookings, 'text_translation'),
    },
    feedbacks: {
      total: ratings.length,
      positive: ratings.length - lowRatings.length,
      low_rating: [...new Set(lowRatings.map(({ type }) => type))].map((type) => ({
        type,
        total: countType(lowRatings, type),
      })),
    },
    top_language: languageIds.map((id) => {
      const spoken = bookings.filter((each) => each.from_language_id === id);
      const completed = spoken.filter((each) => each.status_id === Status.completed);
      return { name: languageName(id), total: spoken.length, completed: completed.length };
    }),
  };
}

export function addFeedbackRoutes(api: Api) {
  api.on(
    'GET',
    '/api/v3/core/feedback/for-me',
    {
      query: ['all'],
      include: ['review_to', 'review_from', 'booking'],
      sort: ['updated_at'],
      filter: ['is_rejected'],
    },
    ({ data, me, query }) => {
      // Without the filter, rejected and other feedback both appear. The filter value is text, so
      // "0" is truthy and does filter, and the stored number is converted to text to match it.
      const received = data.feedback.filter(
        (each) =>
          each.review_to_id === me.id &&
          (!query.filter.is_rejected || String(each.is_rejected) === query.filter.is_rejected),
      );
      // Sort before splitting into pages, or each page would only be sorted within itself.
      const { items, meta } = paginate(sortByQuery(received, query), query);
      const person = (id: number) => serializeContact(findById(data.people, id));
      return ok(
        {
          feedback: items.map((each) => ({
            ...each,
            review_from: person(each.review_from_id),
            review_to: person(each.review_to_id),
            booking: serializeBooking(data, me, findById(data.bookings, each.booking_id)!),
          })),
        },
        { meta },
      );
    },
  );

  api.on(
    'POST',
    '/api/v3/core/bookings/:id/feedback',
    {
      body: ['review_to_id', 'booking_id', 'rating', 'comment', 'created_via'],
      required: ['review_to_id', 'booking_id', 'rating'],
    },
    (context) => ok({ feedback: addFeedback(api, context) }),
  );
  // Stops the reminders to give feedback. This server sends none.
  api.on('POST', '/api/v3/core/bookings/:id/feedback/close', {}, (context) => {
    findBooking(context);
    return ok({});
  });

  api.on('GET', '/api/v3/core/statistics', { query: ['date_range'] }, ({ data, me, query }) => {
    // The first part of `date_range` is skipped, and the second and third are the first and last
    // day. The defaults leave the period open at both ends.
    const [, from = '', to = '9999'] = (query.plain.date_range ?? '').split(',');
    return ok(createStatistics(data, me, from, to));
  });
}
