/** What a page needs of the reporter, which has much more to fetch. */
export {
  addBreadcrumb,
  browserTracingIntegration,
  captureException,
  init,
  setTags,
  setUser,
} from '@sentry/browser';
