/*
 * Joins stored issues with their bookings for the app, and records what users send back. Replies
 * and survey responses end up in `data.forms`, messages from the contact form in `data.mails`. An
 * entry in `data.issues` has two ids: its own `id`, and the `booking_issue_id` that the paths use.
 */
import { type Api, ok } from '../api.ts';
import { HttpError } from '../errors.ts';
import { findById, getById } from '../lists.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { serializeContact } from '../serializePeople.ts';

/** Routes for questions about bookings, for surveys and for the contact form. */
export function addIssueRoutes(api: Api) {
  // `user_id` selects the user's entries and is then left out of the response. Issues store only
  // the id of their booking, so the booking is looked up each time and shows its current state.
  // The `!` relies on that booking existing.
  api.on(
    'GET',
    '/api/v3/core/my-issues',
    { include: ['booking_issue.booking', 'booking_issue.type', 'assigned_users'] },
    ({ data, me }) =>
      ok({
        booking_issue_comments: data.issues
          .filter((each) => each.user_id === me.id)
          .map(({ user_id: _owner, ...issue }) => {
            const booking = data.bookings.find(
              (each) => each.id === issue.booking_issue.booking_id,
            )!;
            return {
              ...issue,
              booking_issue: {
                ...issue.booking_issue,
                booking: serializeBooking(data, me, booking),
              },
            };
          }),
      }),
  );

  api.on(
    'GET',
    '/api/v3/core/booking-issues/:id',
    {
      include: ['booking.customer', 'translator', 'booking.assignedTranslator', 'booking.feedback'],
    },
    ({ data, me, params }) => {
      const issue = data.issues.find((each) => each.booking_issue_id === Number(params.id));
      if (!issue) throw new HttpError(404, 'Unknown issue');
      const booking = findById(data.bookings, issue.booking_issue.booking_id)!;
      return ok({
        booking_issue: {
          ...issue.booking_issue,
          booking: serializeBooking(data, me, booking),
          translator: serializeContact(findById(data.people, booking.translator_id)),
        },
      });
    },
  );

  api.on(
    'POST',
    '/api/v3/core/booking-issues/:id/comment',
    {
      body: ['comment', 'comment_files', 'comment_id', 'sent_to_user_id', 'recent_comment_id'],
      required: ['comment', 'comment_id'],
    },
    ({ data, me, params, body }) => {
      // The issue in the path, the entry in the body and the user must all belong together. If one
      // doesn't fit, the error is the same as for an unknown issue.
      const issue = data.issues.find(
        (each) =>
          each.booking_issue_id === Number(params.id) &&
          each.id === body.comment_id &&
          each.user_id === me.id,
      );
      if (!issue) throw new HttpError(404, 'Unknown issue');
      // This changes the stored entry, so "my-issues" returns it with the new `actions` from now
      // on.
      issue.actions = 'issue_replied';
      data.forms.push({ kind: 'issue reply', body });
      return ok({});
    },
  );

  api.on(
    'POST',
    '/api/v3/core/survey/:id/submit-response',
    { body: ['suvey_id', 'user_id', 'response'], required: ['response'] },
    ({ data, me, params, body }) => {
      // The id in the path decides, and only among the user's own surveys. The ids in the body are
      // merely stored with the form.
      const survey = getById(me.survey, Number(params.id), 'survey');
      // A repeated response stops here, so `data.forms` gets one entry per survey and user.
      if (survey.pivot.status !== 'pending') throw new HttpError(422, 'The survey was answered');
      survey.pivot.status = 'completed';
      data.forms.push({ kind: 'survey', body });
      return ok({});
    },
  );

  // The same list gives the allowed and the required fields, so none of them is optional.
  const contactForm = ['name', 'email', 'subject', 'message', 'recipients'];
  api.on(
    'POST',
    '/api/v3/core/contacts',
    { body: contactForm, required: contactForm },
    ({ data, body }) => {
      // `String` joins several recipients with commas: an array of "a" and "b" becomes "a,b", in a
      // single mail.
      data.mails.push({ to: String(body.recipients), subject: body.subject, text: body.message });
      return ok({});
    },
  );
}
