import type { EpochMs } from '@/core/wire'

export type Metadata = ReturnType<typeof createMetadata>

/**
 * Creates the store of the merchant's configuration, which consists of named models such as "service". Each model has a timestamp, so that
 * the app only loads changed models. After changing a model, call `touch` to raise its timestamp.
 */
export function createMetadata(models: Record<string, unknown>, now: EpochMs) {
  const changed: Record<string, EpochMs> = {}
  const stampOf = (name: string) => changed[name] ?? now

  return {
    models,

    read(names: string[]) {
      const known = names.filter(name => Object.hasOwn(models, name))
      return {
        content: Object.fromEntries(known.map(name => [name, models[name]])),
        metaTs: Object.fromEntries(known.map(name => [name, stampOf(name)])),
      }
    },

    /** Has to be called after a model was changed. The next response then tells each client to load the model again. */
    touch(name: string) {
      changed[name] = Math.max(Date.now(), stampOf(name) + 1)
    },

    /** Returns the timestamps of the models that have changed since the server's start. Every response contains them. */
    news: () => (Object.keys(changed).length ? changed : undefined),
  }
}
