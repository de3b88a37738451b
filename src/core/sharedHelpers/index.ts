export { transformAvailableData } from './availability';
export { immediateCall } from './immediateCall';
export { bookingCustomer, firstRecord, languageById, parseDate } from './records';
export { borderColor, color, fontSizes, scaledFontSize, textColor } from './themeLookups';
export { formatAvailableSlots, formatEndSlots } from './timeSlots';
export { convertVersion2Int } from '../versions';
export { parsedError } from '../http/serviceError';
