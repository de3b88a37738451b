/**
 * The native apps have this form in their only bundle. The web app loads it when needed
 * (`lazyParts.web.ts`).
 */
export { ConveyCancelForm } from './ConveyCancelForm';
