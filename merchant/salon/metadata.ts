import type { EpochMs } from '@/core/wire'

export type Metadata = ReturnType<typeof createMetadata>

/** Creates the merchant's configuration. It consists of models, and each has a timestamp that rises when the model changes. */
export function createMetadata(models: Record<string, unknown>, now: EpochMs) {
  const changed: Record<string, EpochMs> = {}
  const stampOf = (name: string) => changed[name] ?? now

  return {
    models,

    /** Returns the requested models with their timestamps. Ignores unknown names. */
    read(names: string[]) {
      const known = names.filter(name => Object.hasOwn(models, name))
      return {
        content: Object.fromEntries(known.map(name => [name, models[name]])),
        metaTs: Object.fromEntries(known.map(name => [name, stampOf(name)])),
      }
    },

    /** Marks a model as changed, so that the next response tells each client to load it again. */
    touch(name: string) {
      changed[name] = Math.max(Date.now(), stampOf(name) + 1)
    },

    /** Returns the timestamps of all models that have changed since the start. Every response contains them. */
    news: () => (Object.keys(changed).length ? changed : undefined),
  }
}
