/**
 * Returns a function that runs `run` only once for all its callers. After a failure, the next call runs it again.
 *
 *     const loadModels = once(readModels)
 */
export function once<Result>(run: () => Promise<Result>) {
  let result: Promise<Result> | undefined
  return () =>
    (result ??= run().catch(reason => {
      result = undefined
      throw reason
    }))
}
