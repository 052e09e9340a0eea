import type { RequestClient } from '../request/client'
import { createModelQueue } from './model-queue'
import type { MetadataModel, Models } from './models'
import { applySchemes, type Scope, type ScopedMetadata } from './scope'
import { rawModels, type MetadataSnapshot, type MetadataState, type Stamps } from './state'

/**
 * The merchant's configuration: its models are fetched when somebody needs them and the server has spoken of a newer
 * version. They hold thousands of records, so nobody is told when one record changes: copy before changing any.
 */
export function createConfiguration({ held, change }: MetadataState, request: RequestClient) {
  let load = createModelQueue(fetchModels)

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

  /** The given models, the newest there are. */
  function get<Model extends MetadataModel>(models: readonly Model[]): Promise<Models<Model>>
  /** The same, narrowed to what the merchant lets some shops or departments use. `pickSchemeItems` reads the answer. */
  function get<Model extends MetadataModel, Extra extends MetadataModel = never>(
    models: readonly Model[],
    scope: Scope<Extra>,
  ): Promise<ScopedMetadata<Model | Extra>>
  async function get(models: readonly MetadataModel[], scope: Scope = {}) {
    const isScoped = !!scope.shops || Object.keys(scope.departments ?? {}).length > 0
    const scheme = 'scheme' as MetadataModel
    const wanted = [...new Set([...models, ...(isScoped ? [scheme] : []), ...(scope.extras ?? [])])]
    const stale = wanted.filter(isStale)
    if (stale.length) await load(stale)
    const whole: MetadataSnapshot['metadata'] = Object.fromEntries(wanted.map(model => [model, held.metadata[model]]))
    return whole.scheme ? applySchemes(Object.values(whole.scheme), whole, scope) : whole
  }

  return {
    get,
    /** Lets go of fetches for a merchant that has been left. */
    startOver() {
      load = createModelQueue(fetchModels)
    },
  }
}
