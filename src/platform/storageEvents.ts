type Written = (before: string | null, after: string | null) => void;

/** Hears what another tab of the browser writes to the device's storage. A phone has one app. */
export function onStorageChange(_key: string, _handler: Written): () => void {
  return () => {};
}
