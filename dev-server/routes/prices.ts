import { type Api, ok } from '../api.ts';
import { type Booking, lateCancellationHours, Status } from '../seed/booking.ts';
import { PRICE_PER_MINUTE } from '../bookingLifecycle.ts';
import { HttpError } from '../errors.ts';
import { createPdf } from '../pdf.ts';
import { findBooking } from './bookings.ts';

const costOf = ({ duration, text_translation }: Booking) =>
  text_translation ? Number(text_translation.cost) : duration * PRICE_PER_MINUTE.invoice;

function listSalaryItems({ duration, pays_travel, salary_items }: Booking) {
  const hour = { unit: 'h', description: '' };
  const session = {
    ...hour,
    type: 'session-fee',
    name: 'Tolkning',
    price: PRICE_PER_MINUTE.salary * 60,
    quantity: duration / 60,
  };
  if (!pays_travel) return [{ id: 1, ...session }];
  const defaultTravel = {
    ...hour,
    type: 'inconvenience-travel-time-fee',
    name: 'Restid, obekväm tid',
    price: 90,
    quantity: 0,
  };
  const reportedTravel = salary_items.find((each) => each.type === defaultTravel.type);
  return [
    { id: 1, ...session },
    { id: 2, ...(reportedTravel ?? defaultTravel), subtotal: 0 },
  ];
}

const INVOICED_STATUSES: number[] = [
  Status.completed,
  Status.late_cancelled,
  Status.not_carried_out_customer,
  Status.late_cancelled_customer,
  Status.late_cancelled_customer_interpreter,
];

export function addPriceRoutes(api: Api) {
  const path = '/api/v3/financial/bookings/:id';

  api.on('GET', `${path}/invoice-preview`, { query: ['sum'] }, (context) =>
    ok({ sum: costOf(findBooking(context)) }),
  );
  api.on('GET', `${path}/salary-preview`, { query: ['sum'] }, (context) => {
    const booking = findBooking(context);
    return context.query.plain.sum
      ? ok({ sum: booking.duration * PRICE_PER_MINUTE.salary })
      : ok({ salaries_items: listSalaryItems(booking) });
  });
  api.on('GET', `${path}/invoice-setting`, { include: ['expense_setting'] }, (context) =>
    ok({
      invoices_setting: {
        id: findBooking(context).id,
        expense_setting: { pay_expenses: true },
      },
    }),
  );
  api.on('GET', `${path}/salary-setting`, { include: ['travel_setting'] }, (context) => {
    const booking = findBooking(context);
    return ok({
      salaries_setting: {
        id: booking.id,
        price_link: `${api.url()}prices`,
        will_pay_break: booking.duration > 60,
        travel_setting: {
          pay_travel_time: booking.pays_travel,
          pay_travel_distance: booking.pays_travel,
          maximum_travel_hours: 2,
          pay_inconvenience_travel_time: booking.pays_travel,
        },
      },
    });
  });
  api.on('GET', `${path}/invoice-lcr`, {}, (context) =>
    ok({ late_cancellation_rule: { id: 1, hours: lateCancellationHours(findBooking(context)) } }),
  );
  api.on('GET', `${path}/invoice/pdf`, { query: ['path'] }, (context) => {
    const { id, status_id } = findBooking(context);
    if (!INVOICED_STATUSES.includes(status_id)) {
      throw new HttpError(404, 'There is no invoice yet.');
    }
    return context.reply.type('application/pdf').send(createPdf(`Faktura, bokning ${id}`));
  });
}
