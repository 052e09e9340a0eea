import type { Component } from 'vue'
import type { PageDefinition } from '@/runtime/pages'
import { routes } from './routes'

type Load = () => Promise<{ default: Component }>

/** A page's loader, with the parameters it can't open without when it has such. */
export type PageEntry = Load | { load: Load; needs: string[] }

/** Pages by route name, as each area offers its own. */
export type PageEntries = Record<string, PageEntry>

/** Gives every page the path that the route table has for its name. */
export function definePages(entries: PageEntries): PageDefinition[] {
  return Object.entries(entries).map(([name, entry]) => {
    const route = routes.find(row => row.name === name)
    if (!route) throw new Error(`No route is named ${name}`)
    return { path: route.path, alias: route.aliasPath, ...(typeof entry === 'function' ? { load: entry } : entry) }
  })
}
