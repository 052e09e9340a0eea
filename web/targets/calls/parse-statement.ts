// The worker's code is part of the app's files, because phones open these from a folder, where browsers can't load a worker from a file.
import StatementWorker from './statement-worker?worker&inline'

/** Parses a reply with statements in another thread. Those of a month can have 15 MB, for which the page would freeze for seconds. */
export function parseStatement(body: Blob) {
  const worker = new StatementWorker()
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }) => (data ? resolve(data) : reject(new Error('The reply is no JSON text')))
    worker.onerror = reject
    worker.postMessage(body)
  }).finally(() => worker.terminate())
}
