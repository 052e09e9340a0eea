import type { Component } from 'vue'
import type { PageDefinition } from '@/runtime/pages'
import type { Params } from '@/runtime/stack'
import type { NeededBy, PageName, ParamsOf } from './pages'
import { readFields, type Reader, type Readers } from './readers'
import { pathOf, startPath } from './routes'

type Load = () => Promise<{ default: Component }>

/** A list that contains each member of a union, so that the compiler reports missing members. */
type AllOf<Names, Each = Names> = [Names] extends [never] ? [] : Each extends Names ? [Each, ...AllOf<Exclude<Names, Each>>] : never

/** The readers for a page's parameters. They can be left out if all parameters are texts. */
type Reads<Name extends PageName> =
  Record<never, never> extends Readers<ParamsOf<Name>> ? { reads?: Readers<ParamsOf<Name>> } : { reads: Readers<ParamsOf<Name>> }
type Needs<Name extends PageName> = [NeededBy<Name>] extends [never] ? { needs?: [] } : { needs: AllOf<NeededBy<Name>> }
type Entry<Name extends PageName> = { load: Load } & Reads<Name> & Needs<Name>

/**
 * The pages of an area. Each entry contains the function that loads the page, a reader for each parameter that isn't
 * text, and the names of the required parameters. If there are no such parameters, the entry is only the function.
 */
export type PageEntries = { [Name in PageName]?: Entry<Name> | ({ load: Load } extends Entry<Name> ? Load : never) }

export function definePages(entries: PageEntries): PageDefinition[] {
  return (Object.keys(entries) as PageName[]).map(name => {
    const entry = entries[name]
    const { load, reads = {}, needs } = typeof entry === 'function' ? { load: entry } : (entry as Partial<Entry<PageName>> & { load: Load })
    const read = (given: Params) => readFields(given, reads as Record<string, Reader<unknown>>)
    return { path: pathOf(name), alias: name === 'main' ? startPath : undefined, load, needs, read }
  })
}
