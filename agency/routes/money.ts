/*
 * Serves the money side of bookings: expenses, previews of invoice and salary, their settings, and
 * payrolls as lists or PDFs. Sums are computed on request from a booking's duration and the rates
 * per minute, while expenses and payrolls are filtered out of call.data. Nothing here changes
 * stored data.
 */
import { Refusal } from '../contract.ts';
import { type Desk, ok } from '../desk.ts';
import { page, sorted } from '../paging.ts';
import { pdf } from '../pdf.ts';
import { findBooking } from './bookings.ts';

/**
 * What the customer is charged and the interpreter earns for each minute: an hour gives 60 * 11 =
 * 660 on the invoice and 60 * 6 = 360 in salary.
 */
const PER_MINUTE = { invoice: 11, salary: 6 };

/** What a booking costs and pays, expenses, and the interpreters' pay. */
export function money(desk: Desk) {
  const path = '/api/v3/financial/bookings/:id';

  desk.on('GET', '/api/v3/financial/expense-types', {}, () =>
    ok({
      expense_types: [
        { id: 1, name: 'Parkering' },
        { id: 2, name: 'Biljett' },
        { id: 99, name: 'Annat' },
      ],
    }),
  );
  desk.on('GET', `${path}/expenses`, { query: ['all'], include: ['attachments'] }, (call) => {
    const booking = findBooking(call);
    const found = call.data.expenses.filter((each) => each.booking_id === booking.id);
    // Only the expenses of this booking go into page, so meta describes them and not the whole
    // list.
    const { items, meta } = page(found, call.query);
    return ok({ expenses: items }, { meta });
  });
  desk.on('GET', `${path}/invoice-preview`, { query: ['sum'] }, (call) =>
    ok({ sum: findBooking(call).duration * PER_MINUTE.invoice }),
  );
  desk.on('GET', `${path}/salary-preview`, { query: ['sum'] }, (call) => {
    const booking = findBooking(call);
    const sum = booking.duration * PER_MINUTE.salary;
    // With sum in the query the answer is a single number; without it the same amount comes as an
    // itemised list.
    if (call.query.plain.sum) return ok({ sum });
    // The quantity is in hours while the amount comes from minutes: 90 minutes give a quantity of
    // 1.5 and 90 * 6 = 540.
    const items = [{ id: 1, type: 'session-fee', quantity: booking.duration / 60, amount: sum }];
    if (booking.pays_travel) {
      // The travel fee is a flat 90, independent of the duration, and appears only for bookings
      // that pay travel.
      items.push({ id: 2, type: 'inconvenience-travel-time-fee', quantity: 1, amount: 90 });
    }
    return ok({ salaries_items: items });
  });
  desk.on('GET', `${path}/invoice-setting`, { include: ['expense_setting'] }, (call) =>
    ok({
      invoices_setting: {
        id: findBooking(call).id,
        expense_setting: { pay_expenses: true },
      },
    }),
  );
  desk.on('GET', `${path}/salary-setting`, { include: ['travel_setting'] }, (call) => {
    const booking = findBooking(call);
    return ok({
      salaries_setting: {
        id: booking.id,
        price_link: 'https://www.vantorel.example/prislista',
        travel_setting: {
          pay_travel_time: booking.pays_travel,
          maximum_travel_hours: 2,
          pay_inconvenience_travel_time: booking.pays_travel,
        },
      },
    });
  });
  desk.on('GET', `${path}/invoice-lcr`, {}, (call) => {
    // The rule is the same for all bookings; the lookup is there so that a booking which cannot be
    // found stops the answer.
    findBooking(call);
    return ok({ late_cancellation_rule: { id: 1, hours: 24 } });
  });
  // The file goes out through the reply itself, so this handler returns that instead of wrapping
  // its result in ok.
  desk.on('GET', `${path}/invoice/pdf`, { query: ['path'] }, (call) =>
    call.reply.type('application/pdf').send(pdf(`Faktura, bokning ${findBooking(call).id}`)),
  );

  desk.on('GET', '/api/v3/financial/payrolls', { sort: ['month'] }, ({ data, me, query }) => {
    const payrolls = data.payrolls.filter((each) => each.user_id === me.id);
    // The total covers all payrolls of the caller and starts from 0, so somebody without any gets
    // 0 and not an error.
    const total = payrolls.reduce((sum, each) => sum + each.gross_salary, 0);
    return ok({ payrolls: sorted(payrolls, query) }, { meta: { total } });
  });
  desk.on(
    'GET',
    '/api/v3/financial/payrolls/:id/download',
    { query: ['path'] },
    ({ data, me, params, reply }) => {
      // The owner is part of the search, so another person's payroll looks just like one that does
      // not exist.
      const payroll = data.payrolls.find(
        (each) => each.id === Number(params.id) && each.user_id === me.id,
      );
      if (!payroll) throw new Refusal(404, 'Unknown payroll');
      return reply
        .type('application/pdf')
        .send(pdf(`Lön ${payroll.month}: ${payroll.gross_salary} kr`));
    },
  );
}
