import { computed, ref, type ComputedRef } from 'vue'
import type { RequestClient } from '../request/client'
import { createModelQueue } from './model-queue'
import { singleModels, type MetadataModel, type ModelData, type Models } from './models'
import { applySchemes, type Scope, type ScopedMetadata } from './scope'
import { readRawModels, type MetadataState, type Stamps } from './state'

/** Milliseconds until a model is requested again after a failure, if a page still shows it. */
const retryAfter = 5000

const noRecords = Object.freeze([])

/** The records of a model. Until they have loaded: an empty list, or `undefined` for a model that is a single record. */
export type ModelRecords<Model extends MetadataModel> =
  ModelData<Model> extends readonly unknown[] ? ModelData<Model> : ModelData<Model> | undefined

/**
 * Loads the merchant's configuration, which consists of models such as `service`. A model is loaded when a page first
 * needs it, and again when the server announces a newer version. The records aren't reactive because there can be
 * thousands of them, so copy a record before changing it.
 */
export function createConfiguration({ held, change }: MetadataState, request: RequestClient) {
  let load = createModelQueue(fetchModels)

  /** The version of each loaded model in the server's reply, or `undefined` if the reply contained no version. */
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
      metadata: { ...held.metadata, ...readRawModels(reply.content) },
      lastMetaTs: { ...held.lastMetaTs, ...stamps },
      nowMetaTs: { ...held.nowMetaTs, ...stamps },
    })
  }

  function isStale(model: MetadataModel) {
    const last = held.lastMetaTs[model]
    const now = held.nowMetaTs[model]
    return !(model in held.metadata) || last == null || now == null || last < now
  }

  /**
   * Returns models, after loading those that are missing or outdated. If the server refuses or doesn't return a model, the result contains
   * the old version of the model, or `undefined` if there is none. Rejects only if there is no valid reply.
   */
  function get<Model extends MetadataModel>(models: readonly Model[]): Promise<Models<Model>>
  /**
   * Loads models like `get` without a scope, and returns them together with their settings for some shops or departments. Pass the result
   * to `pickSchemeItems` to get the records that these shops and departments can use.
   */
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

  /**
   * Like `get`, but also rejects if the server refuses to send a model that has never been loaded. Needed by callers that would otherwise
   * tell the user that there are no records.
   */
  const getOrReject = (async (models: readonly MetadataModel[], scope: Scope = {}) => {
    const found = await get(models, scope)
    if (models.some(model => !(model in held.metadata) && !answered.has(model))) throw { message: '加载失败，请重试' }
    return found
  }) as typeof get

  const loading = new Set<MetadataModel>()
  const failures = ref(0)
  let retry: ReturnType<typeof setTimeout> | undefined

  async function loadForPages(model: MetadataModel) {
    if (loading.has(model)) return
    loading.add(model)
    await load([model]).catch(() => undefined)
    if (needsLoad(model)) retry ??= setTimeout(retryLoads, retryAfter)
    else loading.delete(model)
  }

  /** Makes the pages request the models again that couldn't be loaded, by increasing `missing` of their views. */
  function retryLoads() {
    retry = undefined
    loading.clear()
    failures.value++
  }

  interface View {
    records: ComputedRef<unknown>
    /** Greater than 0 if the model has to be loaded. Increases after a failure, so that pages request it again. */
    missing: ComputedRef<number>
  }
  const views: Partial<Record<MetadataModel, View>> = {}

  /**
   * Whether `read` has to load a model. If the server's last answer contained no version of the model, `isStale` stays `true`, but the
   * model is only loaded again after the server has announced a version.
   */
  function needsLoad(model: MetadataModel) {
    if (!held.merchantId || !held.user.id || !isStale(model)) return false
    return !answered.has(model) || answered.get(model) !== held.nowMetaTs[model]
  }

  const createModelView = (model: MetadataModel): View => ({
    records: computed(() => held.metadata[model] ?? (model in singleModels ? undefined : noRecords)),
    missing: computed(() => (needsLoad(model) ? failures.value + 1 : 0)),
  })

  return {
    get,
    getOrReject,
    loadMissing(models: readonly MetadataModel[]) {
      const missing = models.filter(model => !(model in held.metadata) && !answered.has(model))
      return missing.length ? load(missing) : undefined
    },
    /** Returns the records of a model without waiting, and loads them if they are missing or outdated. Pages call `useModel` instead. */
    read<Model extends MetadataModel>(model: Model) {
      const { records, missing } = (views[model] ??= createModelView(model))
      if (missing.value) void loadForPages(model)
      return records.value as ModelRecords<Model>
    },
    /**
     * Called when the user has left the merchant. All models are then loaded again when they are needed, and replies to earlier requests
     * are ignored.
     */
    reset() {
      load = createModelQueue(fetchModels)
      answered.clear()
      loading.clear()
    },
  }
}

export type Configuration = ReturnType<typeof createConfiguration>
