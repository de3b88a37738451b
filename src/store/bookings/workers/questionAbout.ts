import { hasFields } from '@/core/hasFields';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import type { OrderValidation } from '../forms';

/** Whether to order what looks the same as a booking that there is already; nothing to ask without one. */
export const questionAbout = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: similar.language_name,
    date: similar.due_date,
    time: similar.due_time,
    bookingId: similar.id,
  });

/** The buttons that answer it. */
export const answers = (goOn: () => void, stop = () => {}) => {
  const closing = (then: () => void) => () => {
    Router.pop();
    then();
  };
  return modalButtons(
    { title: get('NO'), color: 'gray', onPress: closing(stop) },
    { title: get('YES'), onPress: closing(goOn) },
  );
};
