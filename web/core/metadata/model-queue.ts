import type { MetadataModel } from './models'

interface Batch {
  models: Set<MetadataModel>
  done: Promise<void>
}

/** Creates a function that loads models. Models that are needed during a request are loaded together in the next one. */
export function createModelQueue(fetch: (models: MetadataModel[]) => Promise<void>) {
  let current: Batch | undefined
  let next: Batch | undefined

  function createBatch() {
    const batch: Batch = { models: new Set(), done: send() }
    return batch

    async function send() {
      // Waits for the current request. If there is none, a timer gives the page time to request further models.
      await (current?.done.catch(() => undefined) ?? new Promise(resolve => setTimeout(resolve)))
      current = batch
      next = undefined
      try {
        await fetch([...batch.models])
      } finally {
        current = undefined
      }
    }
  }

  return async function load(models: MetadataModel[]): Promise<void> {
    const requested = current?.models
    const others = models.filter(model => !requested?.has(model))
    const waits = others.length < models.length ? [current!.done] : []
    if (others.length) {
      next ??= createBatch()
      for (const model of others) next.models.add(model)
      waits.push(next.done)
    }
    await Promise.all(waits)
  }
}
