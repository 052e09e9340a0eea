import type { Id } from '../wire'
import type { Bindings, MetadataModel, MetadataScheme, ModelData, Models } from './models'

type Scoped<Model extends MetadataModel> = { [Name in Model]?: ModelData<Name> | null }

/** Models with the records that some shops or departments can use. Read them with `pickSchemeItems`. */
export type ScopedMetadata<Model extends MetadataModel = MetadataModel> = Scoped<Model> & {
  /** The records that shops without their own scheme can use. */
  defaultScheme?: Models<Model>
  originScheme?: Models<Model>
}

export interface Scope<Extra extends MetadataModel = MetadataModel> {
  /** Ids of the shops. If the list is empty, the schemes of all shops are used. */
  shops?: readonly Id[] | null
  departments?: Bindings | null
  /** Models whose records are all returned if no scheme of these shops and departments contains the model. */
  extras?: readonly Extra[]
}

const haveCommonElement = (a?: readonly unknown[], b?: readonly unknown[]) => !!a && !!b && a.some(one => b.includes(one))

const keysOf = (bindings?: Bindings | null) => Object.keys(bindings ?? {})

const sharesDepartment = (binding: Bindings, requested?: Bindings | null) =>
  keysOf(binding).some(key => haveCommonElement(binding[key], requested?.[key]))

/**
 * Whether a scheme is for one of the requested departments or, if it isn't limited to departments, for one of the shops. An empty list of
 * shops without departments requests all schemes. A scheme without any shop or department only applies in this case.
 */
function appliesTo({ shopBinding, departmentBinding }: MetadataScheme, { shops, departments }: Scope) {
  const bindsDepartments = keysOf(departmentBinding).length > 0
  const needsAll = shops?.length === 0 && !keysOf(departments).length
  return (
    needsAll || (bindsDepartments ? sharesDepartment(departmentBinding!, departments) : haveCommonElement(shopBinding, shops ?? undefined))
  )
}

type Item = { id?: unknown; no?: unknown; code?: unknown }

/** `allowed` contains the `no` or `code` of each allowed item or, if the item has neither, its `id`. All of them can be numbers or text. */
function allowedItems(items: Item[], allowed: unknown[], scheme: MetadataScheme) {
  const values = new Set(allowed.map(String))
  const isAllowed = ({ id, no, code }: Item) => (no || code ? [no, code] : [id]).some(key => key && values.has(String(key)))
  return items.filter(isAllowed).map(item => ({ ...item, scheme }))
}

/**
 * Finds the records of `models` that the shops and departments in `scope` can use. Read the result with `pickSchemeItems`. If no scheme of
 * these shops and departments contains a model, `pickSchemeItems` returns the model's records in the default scheme, or all its records if
 * the model is in `scope.extras`.
 */
export function applySchemes(schemes: MetadataScheme[], models: Models, scope: Scope): ScopedMetadata {
  const scoped: Record<string, unknown[] | null> = {}
  const defaults: Record<string, unknown[]> = {}
  for (const scheme of schemes) {
    const isDefault = scheme.isDefault === 'Y'
    if (!isDefault && !appliesTo(scheme, scope)) continue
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

/**
 * Returns the records of a model that the shops and departments of `scoped` can use, according to their own scheme or else the default
 * scheme. With `whole`, returns all records.
 */
export function pickSchemeItems<Model extends MetadataModel>(
  model: Model,
  scoped?: ScopedMetadata<Model> | null,
  whole = false,
): ModelData<Model> {
  const own = scoped && model in scoped ? scoped[model] : scoped?.defaultScheme?.[model]
  return ((whole ? scoped?.originScheme?.[model] : own) ?? []) as ModelData<Model>
}
