import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { runProgram, nodeProgram, UserError } from './processes.mjs'

const webApp = { config: 'vite.config.ts', sources: ['web', 'tools', 'vite.config.ts', 'package-lock.json'] }
const others = {
  phone: { config: 'tools/phone.vite.ts', sources: ['shell', 'web/core/bridge', 'tools', 'package-lock.json'] },
  bare: { config: 'tools/bench/bare/vite.config.ts', sources: ['tools/bench/bare', 'package-lock.json'] },
}

/**
 * Builds the app in `dist/`, unless the source files haven't changed. The forms are "web", "package" (for phones), "kit" (the gallery),
 * "phone" (the phone app) and "bare" (an empty page for comparison).
 */
export async function buildWhenChanged(form = 'web') {
  const target = `dist/${form}`
  const note = `dist/.${form}-made-from`
  const { config, sources } = others[form] ?? webApp
  const state = hashSources(sources)
  const isMade = () => existsSync(target) && existsSync(note) && readFileSync(note, 'utf8') === state
  if (isMade()) return

  console.log(`Building dist/${form}.`)
  // Builds in a temporary folder, because other processes may be using the old build.
  const fresh = `dist/.${form}-${process.pid}`
  const mode = form === 'web' ? 'production' : form
  const place = ['--outDir', resolve(fresh), '--bypass-lock']
  const { ok, output } = await runProgram(nodeProgram('vite/bin/vite.js', 'build', '--config', config, '--mode', mode, ...place))
  if (!ok) {
    rmSync(fresh, { recursive: true, force: true })
    throw new UserError(`The app could not be built.\n${output.trim()}`)
  }
  const old = `${fresh}-old`
  // Keeps the existing target if another process has finished the same build since this one began.
  if (!isMade()) {
    if (existsSync(target)) renameSync(target, old)
    renameSync(fresh, target)
    writeFileSync(note, state)
  }
  for (const left of [fresh, old]) rmSync(left, { recursive: true, force: true })
}

function hashSources(sources) {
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
