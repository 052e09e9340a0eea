/**
 * Does something once for all who wait for it: `const start = once(readModels)`. When it has failed, whoever comes next tries
 * again.
 */
export function once(work: () => Promise<void>) {
  let done: Promise<void> | undefined
  return () => (done ??= work().catch(reason => {
    done = undefined
    throw reason
  }))
}
