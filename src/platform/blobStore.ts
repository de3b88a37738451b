/** Named blobs in the browser's database. */
let opening: Promise<IDBDatabase> | undefined;

function answer<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open('files');
  request.onupgradeneeded = () => request.result.createObjectStore('blobs');
  return answer(request);
}

async function blobs(mode: IDBTransactionMode): Promise<IDBObjectStore> {
  opening ??= open();
  return (await opening).transaction('blobs', mode).objectStore('blobs');
}

/** The blob of a name; undefined when there is none. */
export async function readBlob(name: string): Promise<Blob | undefined> {
  return answer((await blobs('readonly')).get(name));
}

export async function writeBlob(name: string, blob: Blob): Promise<void> {
  await answer((await blobs('readwrite')).put(blob, name));
}

/** Deletes a name and all that lies below it. */
export async function deleteBlobs(name: string): Promise<void> {
  const store = await blobs('readwrite');
  // "0" follows "/" in the order of names.
  await Promise.all([
    answer(store.delete(name)),
    answer(store.delete(IDBKeyRange.bound(`${name}/`, `${name}0`, false, true))),
  ]);
}
