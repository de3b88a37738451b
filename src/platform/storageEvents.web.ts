type OnChange = (before: string | null, after: string | null) => void;

export function onStorageChange(key: string, handler: OnChange): () => void {
  const onStorage = (event: StorageEvent) => {
    if (event.key === key) handler(event.oldValue, event.newValue);
  };
  window.addEventListener('storage', onStorage);
  return () => window.removeEventListener('storage', onStorage);
}
