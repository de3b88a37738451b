/** On the web, `lazyParts.web.ts` loads this in a chunk of its own. */
export { ConveyCancelForm } from './ConveyCancelForm';
