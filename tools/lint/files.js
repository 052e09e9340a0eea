import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { resolve } from 'node:path'

const root = resolve(import.meta.dirname, '../..')
const found = new Map()

export const toProjectPath = file => file.slice(root.length + 1).replaceAll('\\', '/')

/** Returns `undefined` for packages. */
export function resolveImport(path, name) {
  const bare = name.replace(/[?#].*/, '')
  if (!/^(\.|@\/)/.test(bare)) return undefined
  const base = bare.startsWith('@/') ? resolve(root, 'web', bare.slice(2)) : resolve(root, path, '..', bare)
  if (!found.has(base)) {
    const file = ['', '.ts', '.js', '/index.ts'].map(end => base + end).find(file => existsSync(file) && statSync(file).isFile())
    found.set(base, file && toProjectPath(file))
  }
  return found.get(base)
}

const importLines =
  /^\s*(?:import\s+(?!type\b)(?:[\w$\s,*]*(?:\{[^}]*\})?\s*from\s*)?|export\s+(?:\*[\w$\s]*|\{[^}]*\})\s*from\s*)['"]([^'"]+)['"]/gm

/** Type imports and dynamic imports aren't included. */
export function readImports(folders) {
  const files = folders.flatMap(folder =>
    readdirSync(resolve(root, folder), { recursive: true }).map(file => `${folder}/${file.replaceAll('\\', '/')}`),
  )
  return new Map(
    files
      .filter(path => /\.(ts|vue)$/.test(path))
      .map(path => {
        const names = [...readFileSync(resolve(root, path), 'utf8').matchAll(importLines)].map(match => match[1])
        return [path, names.map(name => resolveImport(path, name)).filter(Boolean)]
      }),
  )
}
