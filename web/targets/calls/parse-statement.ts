// The worker's code is bundled with the app instead of loaded from a file, because phones open the app from a folder, where browsers
// can't load workers.
import StatementWorker from './statement-worker?worker&inline'

/**
 * Parses a reply with statements, whose entries stay encoded (`EntryDay`). Uses another thread, because the page would freeze for seconds:
 * a month can have 15 MB.
 */
export function parseStatement(body: Blob) {
  const worker = new StatementWorker()
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }) => (data ? resolve(data) : reject(new Error('The reply is no JSON text')))
    worker.onerror = reject
    worker.postMessage(body)
  }).finally(() => worker.terminate())
}
