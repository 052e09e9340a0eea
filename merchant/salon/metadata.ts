import type { EpochMs } from '@/core/wire'

export type Metadata = ReturnType<typeof createMetadata>

/** The merchant's configuration by model name, each model with a timestamp that rises when it changes. */
export function createMetadata(models: Record<string, unknown>, now: EpochMs) {
  const changed: Record<string, EpochMs> = {}
  const stampOf = (name: string) => changed[name] ?? now

  return {
    models,

    /** Returns the requested models and their timestamps; unknown names are left out. */
    read(names: string[]) {
      const known = names.filter(name => Object.hasOwn(models, name))
      return {
        content: Object.fromEntries(known.map(name => [name, models[name]])),
        metaTs: Object.fromEntries(known.map(name => [name, stampOf(name)])),
      }
    },

    /** Must be called after a change of a model: the next reply then tells every client to reload it. */
    touch(name: string) {
      changed[name] = Math.max(Date.now(), stampOf(name) + 1)
    },

    /** The timestamps that have risen since the start, which every reply contains. */
    news: () => (Object.keys(changed).length ? changed : undefined),
  }
}
