/** For the native apps. On the web, `lazyParts.web.ts` lazy-loads the form instead. */
export { ConveyCancelForm } from './ConveyCancelForm';
