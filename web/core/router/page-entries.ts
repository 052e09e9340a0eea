import type { Component } from 'vue'
import type { PageDefinition } from '@/runtime/pages'
import type { Params } from '@/runtime/stack'
import type { NeededBy, PageName, ParamsOf } from './pages'
import { readFields, type Reader, type Readers } from './readers'
import { pathOf, startPath } from './routes'

type Load = () => Promise<{ default: Component }>

/** All members of a union as a list, in any order, so that none can be left out. */
type AllOf<Names, Each = Names> = [Names] extends [never] ? [] : Each extends Names ? [Each, ...AllOf<Exclude<Names, Each>>] : never

/** The parts of an entry that a page may leave out if all its parameters are optional texts. */
type Reads<Name extends PageName> = Record<never, never> extends Readers<ParamsOf<Name>> ? { reads?: Readers<ParamsOf<Name>> } : { reads: Readers<ParamsOf<Name>> }
type Needs<Name extends PageName> = [NeededBy<Name>] extends [never] ? { needs?: [] } : { needs: AllOf<NeededBy<Name>> }
type Entry<Name extends PageName> = { load: Load } & Reads<Name> & Needs<Name>

/**
 * An area's pages by their names in the route table: how to load each, a reader for each parameter, and the parameters that
 * it needs to open. A page whose parameters are optional texts is only its loader.
 */
export type PageEntries = { [Name in PageName]?: Entry<Name> | ({ load: Load } extends Entry<Name> ? Load : never) }

/** Combines the entries with the paths of the route table. */
export function definePages(entries: PageEntries): PageDefinition[] {
  return (Object.keys(entries) as PageName[]).map(name => {
    const entry = entries[name]
    const { load, reads = {}, needs } = typeof entry === 'function' ? { load: entry } : entry as Partial<Entry<PageName>> & { load: Load }
    const read = (given: Params) => readFields(given, reads as Record<string, Reader<unknown>>)
    return { path: pathOf(name), alias: name === 'main' ? startPath : undefined, load, needs, read }
  })
}
