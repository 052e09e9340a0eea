import type { EpochMs } from '@/core/wire'

export type Metadata = ReturnType<typeof createMetadata>

/** The merchant's configuration by model, each with a stamp that rises when it changes. */
export function createMetadata(models: Record<string, unknown>, now: EpochMs) {
  const stamps = Object.fromEntries(Object.keys(models).map(name => [name, now]))
  const changed: Record<string, number> = {}

  return {
    models,

    /** The models asked for and their stamps; a name that nobody knows is left out. */
    read(names: string[]) {
      const known = names.filter(name => Object.hasOwn(models, name))
      return {
        content: Object.fromEntries(known.map(name => [name, models[name]])),
        metaTs: Object.fromEntries(known.map(name => [name, stamps[name]])),
      }
    },

    /** To be called after a change of a model: the next reply tells every client to fetch it anew. */
    touch(name: string) {
      changed[name] = stamps[name] = Math.max(Date.now(), (stamps[name] ?? 0) + 1)
    },

    /** The stamps that have risen since the start, for any reply to announce. */
    news: () => (Object.keys(changed).length ? changed : undefined),
  }
}
