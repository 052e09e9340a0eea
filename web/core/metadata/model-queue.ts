import type { MetadataModel } from './models'

type Fetch = (models: MetadataModel[]) => Promise<void>

interface Batch {
  models: MetadataModel[]
  done: Promise<void>
}

/**
 * Fetches models one request at a time. Whatever is asked for while one is out, and not on its way already, goes
 * together in the next one.
 */
export function createModelQueue(fetch: Fetch) {
  let current: Batch | undefined
  let next: Batch | undefined

  function start(models: MetadataModel[]) {
    const batch: Batch = { models, done: fetch(models) }
    current = batch
    batch.done = batch.done.finally(() => {
      if (!next) current = undefined
    })
    return batch.done
  }

  function startNext() {
    const { models } = next!
    next = undefined
    return start(models)
  }

  return async function load(models: MetadataModel[]): Promise<void> {
    if (!current) return start(models)
    const { models: onTheirWay, done } = current
    const others = models.filter(model => !onTheirWay.includes(model))
    const waits = others.length < models.length ? [done] : []
    if (others.length) {
      next ??= { models: [], done: done.then(startNext, startNext) }
      next.models = [...new Set([...next.models, ...others])]
      waits.push(next.done)
    }
    await Promise.all(waits)
  }
}
