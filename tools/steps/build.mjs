import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { run, tool, Trouble } from './processes.mjs'

const sources = ['web', 'tools', 'vite.config.ts', 'package-lock.json']

/** Builds the web app into dist/web, or with "package" into dist/package, unless that was made from the same sources. */
export async function buildWhenChanged(form = 'web') {
  const target = `dist/${form}`
  const note = `dist/.${form}-made-from`
  const state = fingerprint()
  if (existsSync(target) && existsSync(note) && readFileSync(note, 'utf8') === state) return

  console.log('Building the app.')
  // beside the old build, which others may be reading
  const fresh = `dist/.${form}-${process.pid}`
  const mode = form === 'web' ? 'production' : form
  const { ok, output } = await run(tool('vite/bin/vite.js', 'build', '--mode', mode, '--outDir', `../${fresh}`))
  if (!ok) {
    rmSync(fresh, { recursive: true, force: true })
    throw new Trouble(`The app could not be built.\n${output.trim()}`)
  }
  rmSync(target, { recursive: true, force: true })
  renameSync(fresh, target)
  writeFileSync(note, state)
}

function fingerprint() {
  const hash = createHash('sha256')
  for (const source of sources) {
    const files = statSync(source).isDirectory() ? readdirSync(source, { recursive: true }).sort() : ['']
    for (const file of files.filter(name => !name.endsWith('.test.ts'))) {
      const path = join(source, file)
      if (statSync(path).isFile()) hash.update(path).update(readFileSync(path))
    }
  }
  return hash.digest('hex')
}
