// On the web, `lazyParts.web.ts` loads this form when a customer cancels a booking.
export { ConveyCancelForm } from './ConveyCancelForm';
