// Screen readers read 123 as "one hundred and twenty-three". These functions make them read single
// digits, for example of booking numbers.

/** Separates all digits of a number, such as the id of a booking. */
export const splitTextFoVoiceOver = (value: number | string | null | undefined, suffix = '') =>
  value ? [...String(value)].join(typeof value === 'number' ? ' ' : ',') + suffix : '';

const DATE_TIME_OR_NUMBER = /\d{4}-\d\d-\d\d|\b\d\d-\d\d-\d{4}\b|\d+(:\d\d)+|\d+/g;

/** Makes screen readers read the numbers in a text digit by digit, except in dates and times. */
export const handleAccesability = (text: string | null | undefined) =>
  String(text ?? '').replace(DATE_TIME_OR_NUMBER, (found) => {
    const isNumber = /^\d+$/.test(found);
    return isNumber ? [...found].join(',') : found;
  });
