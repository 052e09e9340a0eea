import type { Component } from 'vue'
import type { PageDefinition } from '@/runtime/pages'
import type { PageName, ParamsOf } from './pages'
import { routes } from './routes'

type Load = () => Promise<{ default: Component }>

/** Pages by route name, as each area offers its own: their loaders, with the parameters they can't open without. */
export type PageEntries = {
  [Name in PageName]?: Load | { load: Load; needs: (keyof ParamsOf<Name> & string)[] }
}

/** Gives every page the path that the route table has for its name. */
export function definePages(entries: PageEntries): PageDefinition[] {
  return Object.entries(entries).map(([name, entry]) => {
    const route = routes.find(row => row.name === name)
    if (!route) throw new Error(`No route is named ${name}`)
    return { path: route.path, alias: route.aliasPath, ...(typeof entry === 'function' ? { load: entry } : entry) }
  })
}
