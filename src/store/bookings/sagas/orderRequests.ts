import { CrashReporter } from '@/core/crashReporter';
import { requireField, requireList } from '../../kit';
import type { BookingOrder, PickedOrder, SentOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { uploadFiles } from '../services/uploads';

/** One request, which creates the bookings of these orders. */
export type CreateRequest = { orders: PickedOrder[]; send: () => Promise<Booking[]> };

const uploadOrder = async ({ message_files, ...order }: BookingOrder): Promise<SentOrder> => ({
  ...order,
  message_files: await uploadFiles(message_files),
});

const uploadConveyOrder = async (order: PickedOrder): Promise<SentOrder> => {
  const getName = () => 'attachment';
  const convey_files = await uploadFiles(order.convey_files, getName);
  const message_files = await uploadFiles(order.message_files, getName);
  return { ...order, convey_files, message_files };
};

export const createBooking = async (order: SentOrder): Promise<Booking[]> => {
  const { booking } = requireField(await BookingApi.createBooking(order), 'booking');
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  return [booking];
};

export const prepareBooking = async ([order]: BookingOrder[]): Promise<CreateRequest[]> => {
  const sent = await uploadOrder(order);
  return [{ orders: [order], send: () => createBooking(sent) }];
};

export const prepareConveying = async ([order]: PickedOrder[]): Promise<CreateRequest[]> => {
  const sent = await uploadConveyOrder(order);
  return [{ orders: [order], send: () => createBooking(sent) }];
};

export const prepareSeries = async ([order]: BookingOrder[]): Promise<CreateRequest[]> => {
  const sent = await uploadOrder(order);
  const send = async () => {
    await BookingApi.createRecurringBooking(sent);
    // Return no bookings: the message that confirms a series doesn't name them.
    return [];
  };
  return [{ orders: [order], send }];
};

export const prepareSeveral = async (orders: BookingOrder[]): Promise<CreateRequest[]> => {
  const [{ same_translator }] = orders;
  const sent: SentOrder[] = [];
  for (const order of orders)
    sent.push(await uploadOrder({ ...order, same_translator: undefined }));
  const send = async () => {
    const response = await BookingApi.createMultipleBooking({ bookings: sent, same_translator });
    return requireList(response?.bookings);
  };
  return [{ orders, send }];
};

/**
 * Splits a translation into one order for each target language. Languages whose price has no
 * express fee are ordered without express delivery.
 */
export const splitByLanguage = ({ toLanguages = [], ...order }: BookingOrder): BookingOrder[] =>
  toLanguages.map(({ id, cost_estimation: price }) => ({
    ...order,
    toLanguages: [{ id }],
    is_express: order.is_express && (!price || Number(price.express_fee) > 0) ? 1 : 0,
  }));

const fileExtension = (name = '') => /\.(\w+)$/.exec(name)?.[1];

/**
 * Prepares one request for each target language: the server accepts or rejects each on its own.
 * Takes the whole translation, then its `orders` from `splitByLanguage`.
 */
export const prepareTranslations =
  ({ toLanguages = [], message_files, text_translation_files }: BookingOrder) =>
  async (orders: BookingOrder[]): Promise<CreateRequest[]> => {
    const shared = {
      to_languages: toLanguages.map(({ id }) => id),
      message_files: await uploadFiles(message_files, () => 'attachment'),
      text_translation_files: text_translation_files?.map((file) => ({
        ...file,
        // Photos have no file name: use the extension of their upload.
        extension: fileExtension(file.file_name) ?? file.extension ?? 'jpg',
      })),
    };
    return orders.map((order) => {
      const { toLanguages: [target] = [], ...fields } = order;
      const sent = { ...fields, ...shared, to_language_id: target.id };
      return { orders: [order], send: () => createBooking(sent) };
    });
  };
