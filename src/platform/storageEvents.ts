type OnChange = (before: string | null, after: string | null) => void;

/**
 * Calls the handler when another tab changes a value in the browser's storage. Native apps have no
 * tabs. Returns a function to unsubscribe.
 */
export function onStorageChange(_key: string, _handler: OnChange): () => void {
  return () => {};
}
