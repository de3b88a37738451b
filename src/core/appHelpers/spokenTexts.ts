// Screen readers say 123 as one number; a booking's number has to be heard digit by digit.

export const splitTextFoVoiceOver = (value: number | string | null | undefined, suffix = '') =>
  value ? [...String(value)].join(typeof value === 'number' ? ' ' : ',') + suffix : '';

/** Texts of the back-end can be missing; no screen may fail for that. */
export const handleAccesability = (text: string | null | undefined) =>
  String(text ?? '').replace(/\d+/g, (digits) => [...digits].join(','));
