/** Only the Sentry functions that we use, so that the rest is left out of the bundle. */
export {
  addBreadcrumb,
  browserTracingIntegration,
  captureException,
  init,
  setTags,
  setUser,
} from '@sentry/browser';
