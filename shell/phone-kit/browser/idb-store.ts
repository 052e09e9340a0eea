/*
 * Stores files in an IndexedDB object store, with the path as key and the bytes as value. The
 * database is opened once; each operation waits for that connection and then uses its own
 * transaction.
 */
import type { FileStore } from '../files'

const toPromise = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

export function createIdbStore(): FileStore {
  const opening = indexedDB.open('phone', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  const database = toPromise(opening).then(openDatabase => {
    // Closes the connection when another page wants to delete the database, because the deletion waits for it.
    openDatabase.onversionchange = () => openDatabase.close()
    return openDatabase
  })
  const files = async (mode: IDBTransactionMode) => (await database).transaction('files', mode).objectStore('files')

  return {
    get: async path => toPromise<Uint8Array<ArrayBuffer> | undefined>((await files('readonly')).get(path)),
    async paths(start) {
      // Covers the paths that begin with `start`, since keys are sorted as strings: `a/` finds
      // `a/b` but not `b/a`.
      const range = IDBKeyRange.bound(start, start + '\uffff')
      return (await toPromise((await files('readonly')).getAllKeys(range))) as string[]
    },
    async change(written, removed = []) {
      if (!written.length && !removed.length) return
      const store = await files('readwrite')
      // Requests run in order, so a path that is in both lists ends up with its new content.
      removed.forEach(path => store.delete(path))
      written.forEach(([path, content]) => store.put(content, path))
      // Waits for the whole transaction, not for single requests: if one fails, the transaction is
      // aborted and none of the changes are kept.
      await new Promise<void>((resolve, reject) => {
        store.transaction.oncomplete = () => resolve()
        store.transaction.onabort = () => reject(store.transaction.error)
      })
    },
  }
}
