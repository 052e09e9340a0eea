/**
 * Runs an asynchronous function once for all callers; after a failure the next caller runs it again.
 *
 *     const loadModels = once(readModels)
 */
export function once(run: () => Promise<void>) {
  let result: Promise<void> | undefined
  return () => (result ??= run().catch(reason => {
    result = undefined
    throw reason
  }))
}
