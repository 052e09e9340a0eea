import { computed, ref, type ComputedRef } from 'vue'
import type { RequestClient } from '../request/client'
import { createModelQueue } from './model-queue'
import { singleModels, type MetadataModel, type ModelData, type Models } from './models'
import { applySchemes, type Scope, type ScopedMetadata } from './scope'
import { rawModels, type MetadataState, type Stamps } from './state'

/** In milliseconds. Models whose load has failed are requested again after this time if something still shows them. */
const retryAfter = 5000

/** Frozen, so that no page changes what all of them share. */
const noRecords = Object.freeze([])

/** The records of a model, or a default until they have loaded: an empty list, or `undefined` for single records. */
export type ModelRecords<Model extends MetadataModel> =
  ModelData<Model> extends readonly unknown[] ? ModelData<Model> : ModelData<Model> | undefined

/**
 * The merchant's configuration. A model is loaded when it is first needed, and again after the server has announced a
 * newer version. Models hold thousands of records, which Vue doesn't make reactive: copy a record before changing it.
 */
export function createConfiguration({ held, change }: MetadataState, request: RequestClient) {
  let load = createModelQueue(fetchModels)

  /** The announced version of each model when the server last answered a request for it. */
  const answered = new Map<MetadataModel, number | undefined>()

  async function fetchModels(models: MetadataModel[]) {
    const { merchantId } = held
    const reply = await request<Models | null>({
      url: '/cashier/{merchantId}/metadata',
      params: { modules: models.join(',') },
      not_managerRole: true,
    })
    const isLate = merchantId !== held.merchantId
    if (isLate || reply.code !== 'SUCCESS' || !reply.content) return
    const stamps: Stamps = Object.fromEntries(models.map(model => [model, reply.metaTs?.[model]]))
    for (const model of models) answered.set(model, stamps[model])
    change({
      metadata: { ...held.metadata, ...rawModels(reply.content) },
      lastMetaTs: { ...held.lastMetaTs, ...stamps },
      nowMetaTs: { ...held.nowMetaTs, ...stamps },
    })
  }

  function isStale(model: MetadataModel) {
    const last = held.lastMetaTs[model]
    const now = held.nowMetaTs[model]
    return !(model in held.metadata) || last == null || now == null || last < now
  }

  /** Loads the newest version of the given models. */
  function get<Model extends MetadataModel>(models: readonly Model[]): Promise<Models<Model>>
  /** Also reduces them to what some shops or departments may use. `pickSchemeItems` reads the result. */
  function get<Model extends MetadataModel, Extra extends MetadataModel = never>(
    models: readonly Model[],
    scope: Scope<Extra>,
  ): Promise<ScopedMetadata<Model | Extra>>
  async function get(models: readonly MetadataModel[], scope: Scope = {}) {
    const isScoped = !!scope.shops || Object.keys(scope.departments ?? {}).length > 0
    const wanted = [...new Set<MetadataModel>([...models, ...(isScoped ? ['scheme' as const] : []), ...(scope.extras ?? [])])]
    const stale = wanted.filter(isStale)
    if (stale.length) await load(stale)
    const whole: Models = Object.fromEntries(wanted.map(model => [model, held.metadata[model]]))
    return whole.scheme ? applySchemes(Object.values(whole.scheme), whole, scope) : whole
  }

  /** Models that `read` has requested, or will request again after a failure. */
  const loading = new Set<MetadataModel>()
  const failures = ref(0)
  let retry: ReturnType<typeof setTimeout> | undefined

  async function loadForReaders(model: MetadataModel) {
    if (loading.has(model)) return
    loading.add(model)
    await load([model]).catch(() => undefined)
    if (needsLoad(model)) retry ??= setTimeout(retryLoads, retryAfter)
    else loading.delete(model)
  }

  function retryLoads() {
    retry = undefined
    loading.clear()
    failures.value++
  }

  interface View {
    records: ComputedRef<unknown>
    /** Not 0 if the model has to be loaded. Changes after a failure, so that whatever shows the model tries again. */
    missing: ComputedRef<number>
  }
  const views: Partial<Record<MetadataModel, View>> = {}

  /** A model without a version would count as stale forever: once the server has answered, only a new version matters. */
  function needsLoad(model: MetadataModel) {
    if (!held.merchantId || !held.user.id || !isStale(model)) return false
    return !answered.has(model) || answered.get(model) !== held.nowMetaTs[model]
  }

  const createView = (model: MetadataModel): View => ({
    records: computed(() => held.metadata[model] ?? (model in singleModels ? undefined : noRecords)),
    missing: computed(() => (needsLoad(model) ? failures.value + 1 : 0)),
  })

  return {
    get,
    /** Returns what is known of a model and loads it if it is missing or out of date. Pages call `useModel`. */
    read<Model extends MetadataModel>(model: Model) {
      const { records, missing } = (views[model] ??= createView(model))
      if (missing.value) void loadForReaders(model)
      return records.value as ModelRecords<Model>
    },
    /** Requests every model again when it is needed next, because the app changes its language. */
    clearLastMetaTs() {
      answered.clear()
      change({ lastMetaTs: {} })
    },
    /** Drops the requests for a merchant that the user has left. */
    reset() {
      load = createModelQueue(fetchModels)
      answered.clear()
      loading.clear()
    },
  }
}

export type Configuration = ReturnType<typeof createConfiguration>
