// For native apps. On the web, `lazyParts.web.ts` lazy-loads the form when a customer cancels a
// booking.
export { ConveyCancelForm } from './ConveyCancelForm';
