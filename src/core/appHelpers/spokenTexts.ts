// Screen readers say 123 as one number; a booking's number has to be heard digit by digit.

export const splitTextFoVoiceOver = (value: number | string | null | undefined, suffix = '') =>
  value ? [...String(value)].join(typeof value === 'number' ? ' ' : ',') + suffix : '';

export const handleAccesability = (text: string) =>
  text.replace(/\d+/g, (digits) => [...digits].join(','));
