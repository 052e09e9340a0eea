import type { Id } from '../wire'
import type { Bindings, MetadataModel, MetadataScheme, ModelData, Models } from './models'

type Scoped<Model extends MetadataModel> = { [Name in Model]?: ModelData<Name> | null }

/** Models narrowed to what some shops or departments may use. `pickSchemeItems` reads it. */
export type ScopedMetadata<Model extends MetadataModel = MetadataModel> = Scoped<Model> & {
  /** What the merchant's default scheme allows. */
  defaultScheme?: Models<Model>
  /** Everything, whatever the schemes allow. */
  originScheme?: Models<Model>
}

/** Whose share of the configuration is asked for. */
export interface Scope<Extra extends MetadataModel = MetadataModel> {
  /** An empty list stands for every scheme but the default one. */
  shops?: readonly Id[] | null
  departments?: Bindings | null
  /** Models that are given whole where no scheme speaks of them. */
  extras?: readonly Extra[]
}

const intersect = (a?: readonly unknown[], b?: readonly unknown[]) => !!a && !!b && a.some(one => b.includes(one))

const keysOf = (bindings?: Bindings | null) => Object.keys(bindings ?? {})

const compareDep = (binding: Bindings, requested?: Bindings | null) =>
  keysOf(binding).some(key => intersect(binding[key], requested?.[key]))

function matches({ shopBinding, departmentBinding }: MetadataScheme, { shops, departments }: Scope) {
  const bindsDepartments = keysOf(departmentBinding).length > 0
  const asksForAll = shops?.length === 0 && !keysOf(departments).length
  return asksForAll
    || (bindsDepartments ? compareDep(departmentBinding!, departments) : intersect(shopBinding, shops ?? undefined))
}

type Item = { id?: unknown; no?: unknown; code?: unknown }

/** Copies of the allowed records, each marked with the scheme that allows it. */
function allowedItems(items: Item[], allowed: unknown[], scheme: MetadataScheme) {
  const values = new Set(allowed)
  const isAllowed = ({ id, no, code }: Item) => (no || code ? values.has(no) || values.has(code) : values.has(id))
  return items.filter(isAllowed).map(item => ({ ...item, scheme }))
}

/** Narrows models to what the schemes of the given shops and departments allow. */
export function applySchemes(schemes: MetadataScheme[], models: Models, scope: Scope): ScopedMetadata {
  const scoped: Record<string, unknown[] | null> = {}
  const defaults: Record<string, unknown[]> = {}
  for (const scheme of schemes) {
    const isDefault = scheme.isDefault === 'Y'
    if (!isDefault && !matches(scheme, scope)) continue
    for (const [model, allowed] of Object.entries(scheme.dataset ?? {})) {
      if (!(model in models) || !allowed) continue
      const items = models[model as MetadataModel] as Item[] | undefined
      const hasItems = Array.isArray(items) && items.length > 0
      if (isDefault) {
        if (hasItems) defaults[model] = allowedItems(items, allowed, scheme)
      } else if (!allowed.length) scoped[model] ??= null
      else if (hasItems) scoped[model] = [...(scoped[model] ?? []), ...allowedItems(items, allowed, scheme)]
    }
  }
  for (const model of scope.extras ?? []) if (!(model in scoped)) scoped[model] = models[model] as unknown[]
  return { ...scoped, defaultScheme: defaults, originScheme: models } as ScopedMetadata
}

/** The records of one model: those the schemes allow, else those of the default scheme; all there are, when asked for whole. */
export function pickSchemeItems<Model extends MetadataModel>(
  model: Model,
  scoped?: ScopedMetadata<Model> | null,
  whole = false,
): ModelData<Model> {
  const own = scoped && model in scoped ? scoped[model] : scoped?.defaultScheme?.[model]
  return ((whole ? scoped?.originScheme?.[model] : own) ?? []) as ModelData<Model>
}
