type Written = (before: string | null, after: string | null) => void;

export function onStorageChange(key: string, handler: Written): () => void {
  const hear = (event: StorageEvent) => {
    if (event.key === key) handler(event.oldValue, event.newValue);
  };
  window.addEventListener('storage', hear);
  return () => window.removeEventListener('storage', hear);
}
