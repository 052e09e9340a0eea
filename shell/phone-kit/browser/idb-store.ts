import type { FileStore } from '../files'

const done = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** The browser's own storage as a disk: it survives reloads, and a change has happened whole or not at all. */
export function idbStore(): FileStore {
  const opening = indexedDB.open('phone', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  const database = done(opening).then(opened => {
    // who deletes it waits for all others to let go
    opened.onversionchange = () => opened.close()
    return opened
  })
  const files = async (mode: IDBTransactionMode) => (await database).transaction('files', mode).objectStore('files')

  return {
    get: async path => done<Uint8Array<ArrayBuffer> | undefined>((await files('readonly')).get(path)),
    async paths(start) {
      const range = IDBKeyRange.bound(start, start + '\uffff')
      return (await done((await files('readonly')).getAllKeys(range))) as string[]
    },
    async change(written, removed = []) {
      if (!written.length && !removed.length) return
      const store = await files('readwrite')
      removed.forEach(path => store.delete(path))
      written.forEach(([path, content]) => store.put(content, path))
      await new Promise<void>((resolve, reject) => {
        store.transaction.oncomplete = () => resolve()
        store.transaction.onabort = () => reject(store.transaction.error)
      })
    },
  }
}
