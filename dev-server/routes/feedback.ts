import { rejection } from '../errors.ts';
import { formatDateTime } from '../clock.ts';
import { nextId } from '../data.ts';
import { type Api, ok } from '../api.ts';
import { paginate, sortByQuery } from '../paging.ts';
import { languageName } from '../seed/reference.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { serializeContact } from '../serializePeople.ts';
import { askAboutBooking } from '../controls/messageControls.ts';
import { notify } from '../notify.ts';
import { findBooking } from './bookings.ts';

/** Feedback on bookings, and an interpreter's statistics. */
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
      const received = data.feedback.filter(
        (each) =>
          each.review_to_id === me.id &&
          (!query.filter.is_rejected || String(each.is_rejected) === query.filter.is_rejected),
      );
      const { items, meta } = paginate(sortByQuery(received, query), query);
      const person = (id: number) => serializeContact(data.people.find((each) => each.id === id));
      return ok(
        {
          feedback: items.map((each) => ({
            ...each,
            review_from: person(each.review_from_id),
            review_to: person(each.review_to_id),
            booking: serializeBooking(
              data,
              data.bookings.find(({ id }) => id === each.booking_id)!,
              me,
            ),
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
    (context) => {
      const { data, me, body } = context;
      const booking = findBooking(context);
      if (
        data.feedback.some(
          (each) => each.booking_id === booking.id && each.review_from_id === me.id,
        )
      ) {
        throw rejection(['You have already given feedback on this booking.']);
      }
      const review = {
        id: nextId(data.feedback),
        booking_id: booking.id,
        rating: Number(body.rating),
        comment: body.comment ?? '',
        review_from_id: me.id,
        review_to_id: Number(body.review_to_id),
        is_rejected: 0,
        updated_at: formatDateTime(new Date()),
      };
      data.feedback.push(review);
      const reviewed = data.people.find((each) => each.id === review.review_to_id);
      if (reviewed) {
        const { rating, comment } = review;
        notify(api, reviewed, booking, {
          event: 'feedback.created',
          notification: 'feedback.created',
          details: { rating },
          push: rating > 3 ? `positive-rating${me.customer_data ? '' : '-to-customer'}` : undefined,
          payload: { booking_id: booking.id, rating, comment },
        });
        if (rating < 3 && reviewed.translator_data) {
          askAboutBooking(api, reviewed, booking, comment);
        }
      }
      return ok({ feedback: review });
    },
  );
  api.on('POST', '/api/v3/core/bookings/:id/feedback/close', {}, (context) => {
    findBooking(context);
    return ok({});
  });

  api.on('GET', '/api/v3/core/statistics', { query: ['date_range'] }, ({ data, me, query }) => {
    const [, from = '', to = '9999'] = (query.plain.date_range ?? '').split(',');
    const mine = data.bookings.filter(
      ({ translator_id, due }) =>
        translator_id === me.id && due.slice(0, 10) >= from && due.slice(0, 10) <= to,
    );
    const reviews = mine.flatMap(({ id, type }) =>
      data.feedback
        .filter((each) => each.booking_id === id && each.review_to_id === me.id)
        .map(({ rating }) => ({ type, isLow: rating < 3 })),
    );
    const low = reviews.filter(({ isLow }) => isLow);
    const offers = (list: typeof mine) => ({ received: list.length * 2, accepted: list.length });
    const count = (type: string) => mine.filter((each) => each.type === type).length;
    const languages = [...new Set(mine.map((each) => languageName(each.from_language_id)))];
    return ok({
      ...offers(mine),
      emergency: offers(mine.filter((each) => each.is_immediate)),
      exclusive: offers(mine.filter((each) => each.specific_translator_ids.length)),
      non_exclusive: offers(mine.filter((each) => !each.specific_translator_ids.length)),
      booking_type: {
        phone: count('phone'),
        physical: count('physical'),
        video: count('video'),
        text: count('text_translation'),
      },
      feedbacks: {
        total: reviews.length,
        positive: reviews.length - low.length,
        low_rating: [...new Set(low.map(({ type }) => type))].map((type) => ({
          type,
          total: low.filter((each) => each.type === type).length,
        })),
      },
      top_language: languages.map((name) => {
        const spoken = mine.filter((each) => languageName(each.from_language_id) === name);
        const completed = spoken.filter((each) => each.status_id === 4).length;
        return { name, total: spoken.length, completed };
      }),
    });
  });
}
