/*
 * Takes orders for bookings, single, grouped or as a series, and lets customers change them later.
 * An order passes check, then create stores it, and announce offers it to interpreters once all
 * bookings of the request are stored. The validate routes run much of the same checking without
 * storing anything. A change compares the booking before and after, then tells the assigned
 * interpreter and those to whom it is offered. Bookings live in data.bookings and are changed in
 * place.
 */
import { minutesFromNow, stamp } from '../clock.ts';
import { Refusal } from '../contract.ts';
import { type Data, nextId } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { minutesLeft, offer, personOf, release, reoffer, update } from '../life.ts';
import { conflicts, isFit, isOfferedTo, matches } from '../matching.ts';
import { type Faults, faultsOf, refuseFaults, refusePast } from '../order/faults.ts';
import { CHANGE, ORDER, SERIES } from '../order/fields.ts';
import { readOrder } from '../order/read.ts';
import { datesOf } from '../order/series.ts';
import { refuse } from '../refusals.ts';
import { type Booking, makeBooking, Status } from '../seed/booking.ts';
import type { Person } from '../seed/people.ts';
import { departments, interpretersOf, languageName } from '../seed/reference.ts';
import { showBooking } from '../showBooking.ts';
import { tell } from '../tell.ts';
import { worksAt } from '../workingTime.ts';
import { concerns, confirmationFills, findBooking } from './bookings.ts';
import { lateHours } from './decisions.ts';

type Body = Record<string, any>;

/** An immediate order waits this long for somebody to take it. */
const MINUTES_TO_FIND_SOMEBODY = 10;
/** Whom a customer asks for by name has the booking alone for a while. */
const MINUTES_ALONE = 60;

/**
 * Call this only with a person that customerOf has let through: the non-null marks rely on
 * customer_data and on a known department.
 */
const contractOf = (customer: Person) =>
  departments.find((each) => each.id === customer.customer_data!.department_id)!.booking_field;

function customerOf({ data, me }: Pick<Call, 'data' | 'me'>, body: Body): Person {
  // Without a customer_id the order is for the caller. An unknown id leaves customer undefined and
  // is refused like a person who is no customer.
  const customer = body.customer_id
    ? data.people.find((each) => each.id === Number(body.customer_id))
    : me;
  if (!customer?.customer_data) throw new Refusal(403, 'Only customers have bookings made');
  return customer;
}

/** What the order lacks, also by the contract of the customer. */
function check(call: Pick<Call, 'data' | 'me'>, body: Body) {
  const customer = customerOf(call, body);
  const faults: Faults = faultsOf(call.data, body);
  const contract: Record<string, unknown> = contractOf(customer);
  for (const field of ['booker_name', 'reference', 'staff_name', 'lma', 'additional_field']) {
    // A field is demanded only if the contract has it both enabled and required: for booker_name
    // these are booker_name_enabled and booker_name_required. The fault would read "The booker
    // name is needed."
    if (contract[`${field}_enabled`] && contract[`${field}_required`] && !body[field]) {
      faults[field] = [`The ${field.replaceAll('_', ' ')} is needed.`];
    }
  }
  // Faults are thrown together, so the customer sees all of them at once. refusePast comes after,
  // when the body has passed the other checks.
  if (Object.keys(faults).length) throw refuseFaults(faults);
  refusePast(body);
  return customer;
}

function create(call: Pick<Call, 'data' | 'me'>, body: Body, more: object = {}) {
  const { data } = call;
  // check throws before anything is stored, and gives back the customer so that no second lookup
  // is needed. Callers that create several bookings check them all beforehand as well.
  const customer = check(call, body);
  const id = nextId(data.bookings);
  const read = readOrder(data, body, id) as Booking;
  // The values in more are spread last and win over the rest; grouped orders pass their
  // booking_group_id and same_translator this way.
  const booking = makeBooking({
    ...read,
    id,
    status_id: Status.pending,
    customer_id: customer.id,
    created_at: stamp(new Date()),
    updated_at: stamp(new Date()),
    ...more,
  });
  if (booking.is_immediate) {
    const soon = minutesFromNow(MINUTES_TO_FIND_SOMEBODY);
    // An immediate order starts at least 10 minutes from now, so that there is time to find
    // somebody. The stamps are compared as text, and a later start is left as it is.
    if (booking.due < stamp(soon)) booking.due = stamp(soon);
  } else {
    const named = booking.specific_translator_ids.map((each) => personOf({ data }, each)!);
    // Only named interpreters who match the booking get the head start. If none does,
    // exclusive_until is not set and nobody is waited for.
    booking.exclusive_to = named
      .filter((each) => matches(data, each, booking))
      .map((each) => each.id);
    // The time alone is at most 60 minutes and at most half of what is left: 90 minutes before the
    // start it is 45, five hours before it is 60.
    const alone = Math.min(MINUTES_ALONE, minutesLeft(booking) / 2);
    if (booking.exclusive_to.length) booking.exclusive_until = stamp(minutesFromNow(alone));
  }
  // Storing and offering are separate steps: create only adds the booking, and the caller has to
  // run announce afterwards.
  data.bookings.push(booking);
  return booking;
}

/** Tells of new bookings: those who can take them, and a colleague for whom they were ordered. */
function announce(desk: Desk, me: Person, bookings: Booking[]) {
  for (const booking of bookings) {
    offer(desk, booking);
    // Somebody who orders for themselves already gets the booking in the answer; only another
    // customer needs to be told.
    if (booking.customer_id === me.id) continue;
    tell(desk, personOf(desk, booking.customer_id)!, booking, { event: 'booking.updated' });
  }
}

/** A booking of the same customer at the same time in the same language; all immediate ones are for now. */
function similar(data: Data, body: Body, customer: Person) {
  // Compared as text with the stored due, so date and time must be written exactly as bookings
  // hold them.
  const due = `${body.date} ${body.time}`;
  // The start of an immediate booking depends on when it was made, so such bookings are matched by
  // creation: one made 9 minutes ago counts, one made 11 minutes ago does not.
  const since = stamp(minutesFromNow(-MINUTES_TO_FIND_SOMEBODY));
  const found = data.bookings.find(
    (each) =>
      each.customer_id === customer.id &&
      (Number(body.is_immediate)
        ? each.is_immediate && each.created_at >= since
        : each.due === due) &&
      each.from_language_id === Number(body.from_language_id) &&
      [1, 2, 14, 15, 16].includes(each.status_id),
  );
  return found
    ? {
        id: found.id,
        language_name: languageName(found.from_language_id),
        due_date: found.due.slice(0, 10),
        due_time: found.due.slice(11),
      }
    : null;
}

/** What few interpreters can do, so that the customer is asked to settle for less. */
function shortages({ gender, type, translator_levels }: Body, total: number) {
  // The same count decides every flag: with 49 interpreters the wishes that were actually
  // expressed are marked as scarce, with 50 none is.
  const isFew = total < 50;
  return {
    count: isFew,
    language: isFew,
    gender: isFew && Boolean(gender),
    physical: isFew && type === 'physical',
    specific_translator: isFew && Boolean(translator_levels?.length),
  };
}

/** An order is checked before its files are uploaded: they are still on the phone. */
const withoutFiles = (body: Body) => ({ ...body, message_files: [], convey_files: [] });

function validate({ data, me, body }: Call) {
  const customer = customerOf({ data, me }, body);
  // What the contract asks for is asked for in the next step.
  const faults = faultsOf(data, { address: '-', video_url: '-', ...withoutFiles(body) });
  if (Object.keys(faults).length) throw refuseFaults(faults);
  refusePast(body);
  return {
    status: 'success',
    booking_exists: similar(data, body, customer),
    booking_field: contractOf(customer),
    translator_shortages: shortages(body, interpretersOf(body)),
    confirmation_fills: confirmationFills(data, me),
  };
}

/**
 * Only these fields make a change worth telling interpreters about. They are compared with !==, so
 * each must hold a plain value: a rebuilt array or object would count as changed every time.
 */
const WATCHED = ['from_language_id', 'due', 'type', 'gender', 'duration', 'address'] as const;

function differences(old: Booking, now: Booking) {
  const changed = WATCHED.filter((field) => old[field] !== now[field]);
  return Object.fromEntries(changed.map((field) => [field, { from: old[field], to: now[field] }]));
}

/** The interpreter keeps the booking if they still can. */
function tellAssigned(desk: Desk, booking: Booking, interpreter: Person, isLate: boolean) {
  const { data } = desk;
  // The booking already has its new values here, so these tests ask whether the interpreter fits,
  // works and is free under the new terms.
  const stays =
    isFit(data, interpreter, booking) &&
    worksAt(data, interpreter, booking) &&
    !conflicts(data, booking, interpreter).length;
  if (stays) {
    const kind = 'translator-match-after-customer-changes';
    return tell(desk, interpreter, booking, {
      event: 'booking.updated',
      notification: kind,
      push: kind,
    });
  }
  // The interpreter is released before being told, and their id is kept on the booking as
  // presumptive_translator_id.
  release(desk, booking, { presumptive_translator_id: interpreter.id });
  tell(desk, interpreter, booking, {
    event: 'booking.not-matching',
    notification: 'translator-did-not-match-after-customer-changes',
    push: `translator-withdrawn-due-to-customer-change-booking-${isLate ? 'within' : 'prior-to'}-late-cancel-time`,
  });
}

/** New bookings, one or many, and what customers change of them afterwards. */
export function orders(desk: Desk) {
  const path = '/api/v3/core/bookings';
  const series = '/api/v3/core/recurring-bookings';
  const required = ['type', 'from_language_id', 'date', 'time'];
  const shown = ({ data, me }: Call, bookings: Booking[]) =>
    bookings.map((each) => showBooking(data, each, me));

  desk.on('POST', `${path}/validate`, { query: ['locale'], body: ORDER, required }, validate);
  desk.on('POST', path, { body: ORDER, required }, (call) => {
    const booking = create(call, call.body);
    announce(desk, call.me, [booking]);
    return ok({ booking: showBooking(call.data, booking, call.me) });
  });

  desk.on(
    'POST',
    `${path}/multiple`,
    { body: ['bookings', 'same_translator', 'created_via'], required: ['bookings'] },
    (call) => {
      const { data, me, body } = call;
      const bodies: Body[] = body.bookings;
      for (const each of bodies) {
        // The route's own body list covers only the outer fields, so the fields of each order are
        // compared with ORDER here.
        const unknown = Object.keys(each).find((field) => !ORDER.includes(field));
        if (unknown) throw new Refusal(422, `Unknown body field "${unknown}"`);
        // All or none: a refused one must not leave the others behind.
        check(call, each);
      }
      const group = {
        booking_group_id: nextId(data.bookings.map((each) => ({ id: each.booking_group_id ?? 0 }))),
        same_translator: Boolean(body.same_translator),
      };
      // Each create runs check again; the loop above is what keeps a fault in the third order from
      // leaving the first two stored.
      const created = bodies.map((each) => create(call, each, group));
      announce(desk, me, created);
      return ok({ bookings: shown(call, created) });
    },
  );

  desk.on('POST', `${series}/validate`, { body: SERIES, required }, (call) => {
    const recurring_dates = datesOf(call.body);
    if (!recurring_dates.length) {
      throw refuseFaults({ repeat_days: ['No day between these dates belongs to the series.'] });
    }
    // Only the first date goes through validate, so faults, a similar booking and shortages are
    // judged for that day. The full list of dates is added to the answer.
    const [date] = recurring_dates;
    return { ...validate({ ...call, body: { ...call.body, date } }), recurring_dates };
  });
  desk.on('POST', series, { body: SERIES, required: [...required, 'recurring_dates'] }, (call) => {
    const dates: string[] = call.body.recurring_dates;
    // All dates are checked before the first booking is created, so a series is stored whole or
    // not at all.
    for (const date of dates) check(call, { ...call.body, date });
    const created = dates.map((date) => create(call, { ...call.body, date }));
    announce(desk, call.me, created);
    return ok({ bookings: shown(call, created) });
  });

  desk.on(
    'POST',
    '/api/v3/core/booking-attempt',
    {
      body: ['from_language_id', 'to_language_ids', 'phone', 'customer_id', 'created_via'],
      required: ['from_language_id', 'to_language_ids', 'customer_id'],
    },
    ({ data, body }) => {
      // An attempt is only noted among the forms; no booking comes of it and nobody is told.
      data.forms.push({ kind: 'booking attempt', body });
      return ok({});
    },
  );

  /** The booking, if the customer may still change it. */
  const changeable = (call: Call, body: Body = call.body) => {
    // Who calls is tested first, then the status, then the new values, so a stranger learns
    // nothing about the state of the booking. The PUT route passes the body as sent; its
    // validating twin leaves out the files.
    const booking = findBooking(call);
    if (!call.me.customer_data || !concerns(booking, call.me, call.data)) {
      throw new Refusal(403, 'Only its customer changes a booking');
    }
    const { pending, assigned, to_be_planned, planned, offered } = Status;
    const open: number[] = [pending, assigned, to_be_planned, planned, offered];
    if (!open.includes(booking.status_id)) throw refuse('wrong_status');
    const faults = faultsOf(call.data, body);
    if (Object.keys(faults).length) throw refuseFaults(faults);
    return booking;
  };
  // Only an assigned booking can be late here: a pending one that starts in an hour still counts
  // as freely cancellable.
  const isLate = (booking: Booking) =>
    booking.status_id === Status.assigned && minutesLeft(booking) < lateHours(booking) * 60;

  desk.on('PUT', `${path}/:id/validate-update`, { body: CHANGE }, (call) => {
    const booking = changeable(call, withoutFiles(call.body));
    refusePast(call.body);
    return {
      status: 'success',
      // What the booking would be if it were called off now.
      status_id: isLate(booking) ? Status.late_cancelled_customer_interpreter : Status.cancelled,
      total_translators: interpretersOf(call.body),
    };
  });
  desk.on('PUT', `${path}/:id`, { body: CHANGE }, (call) => {
    const { data, me } = call;
    const booking = changeable(call);
    // Lateness and the copy are taken before the change: a new date could otherwise turn a late
    // booking into an early one, and there would be nothing left to compare with.
    const wasLate = isLate(booking);
    const old = { ...booking };
    const change = () => {
      Object.assign(booking, readOrder(data, call.body, booking.id, booking));
      booking.updated_at = stamp(new Date());
    };
    // reoffer runs the change itself and returns the people who are looked at again in the loop
    // below.
    const before = reoffer(desk, booking, change);
    const changes = differences(old, booking);
    const interpreter = personOf(desk, booking.translator_id);
    // If no watched field differs, for instance when only a reference was edited, a plain update
    // is enough and the loop tells nobody.
    if (!Object.keys(changes).length) update(desk, booking, me);
    else if (interpreter) tellAssigned(desk, booking, interpreter, wasLate);
    for (const person of before) {
      // isOfferedTo looks at the booking as it is now, after a possible release above, so those
      // who no longer fit hear nothing about the changes.
      if (!Object.keys(changes).length || !isOfferedTo(data, person, booking)) continue;
      tell(desk, person, booking, {
        event: 'booking.potential',
        push: 'booking-updated-potential-booking',
        payload: { changes },
      });
    }
    return ok({ booking: showBooking(data, booking, me) });
  });

  // The details screen sends the whole booking as it holds it.
  desk.on('POST', `${path}/:id/update-video`, { body: 'any' }, (call) => {
    const booking = findBooking(call);
    if (!concerns(booking, call.me, call.data)) throw new Refusal(403, 'Not your booking');
    // Of all that is sent only these three fields are used. The url is replaced just when both
    // sides have a video_booking, and the rest of the stored one stays.
    const { video_booking, address, city } = call.body;
    if (booking.video_booking && video_booking) {
      Object.assign(booking.video_booking, { url: video_booking.url });
    }
    // A missing or null value keeps the old one, while an empty string replaces it.
    Object.assign(booking, { address: address ?? booking.address, city: city ?? booking.city });
    return ok({ booking: showBooking(call.data, booking, call.me) });
  });
}
