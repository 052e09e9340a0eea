import { spawn } from 'node:child_process'

/** Something in the way that a person can change. It is told in a sentence, without a stack. */
export class Trouble extends Error {}

const children = new Set()
process.on('exit', () => children.forEach(child => child.kill()))
process.on('SIGINT', () => process.exit(130))
process.on('SIGTERM', () => process.exit(143))

/** Runs one of the commands of package.json, and everything it started ends with it. */
export async function command(work) {
  try {
    await work()
  } catch (error) {
    const denied = /\b(?:EACCES|EPERM|EROFS)\b.*?'(.+?)'/.exec(error.message)?.[1]
    if (denied) console.error(`\n${denied} can't be written to. It may belong to another user of this machine.\n`)
    else console.error(error instanceof Trouble ? `\n${error.message}\n` : error)
    process.exit(1)
  }
}

/**
 * Starts a program of ours or of the packages.
 * @param {string[]} words the program and its arguments
 * @param {import('node:child_process').SpawnOptions} [options]
 */
export function start([program, ...words], options) {
  const child = spawn(program, words, options)
  children.add(child)
  child.on('close', () => children.delete(child))
  return child
}

/**
 * Runs a program to its end and keeps what it says.
 * @param {string[]} words
 * @param {{ settings?: Record<string, string>, aloud?: boolean }} [options] environment variables, besides those of this
 *   process; whether to pass on at once what it says
 * @returns {Promise<{ ok: boolean, output: string }>}
 */
export function run(words, { settings, aloud } = {}) {
  return new Promise(resolve => {
    const child = start(words, { stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, ...settings } })
    let output = ''
    const keep = text => {
      output += text
      if (aloud) process.stdout.write(text)
    }
    child.stdout.setEncoding('utf8').on('data', keep)
    child.stderr.setEncoding('utf8').on('data', keep)
    child.on('error', error => resolve({ ok: false, output: error.message }))
    child.on('close', code => resolve({ ok: code === 0, output }))
  })
}

/** The words that run a program of the packages. */
export const tool = (name, ...words) => [process.execPath, `node_modules/${name}`, ...words]
