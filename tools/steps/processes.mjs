import { spawn } from 'node:child_process'

/** An error that the user can fix. Only its message is shown. */
export class UserError extends Error {}

const memoryAdvice =
  'This program was ended, probably because the memory was full. Close other programs or give the container more memory, and try again.'

const children = new Set()
process.on('exit', () => children.forEach(child => child.kill()))
process.on('SIGINT', () => process.exit(130))
process.on('SIGTERM', () => process.exit(143))

/** Runs `work`, the code of a command in `package.json`. If it fails, prints the error and ends the process. */
export async function runCommand(work) {
  try {
    await work()
  } catch (error) {
    const denied = /\b(?:EACCES|EPERM|EROFS)\b.*?'(.+?)'/.exec(error.message)?.[1]
    if (denied) console.error(`\n${denied} can't be written to. It may belong to another user of this machine.\n`)
    else console.error(error instanceof UserError ? `\n${error.message}\n` : error)
    process.exit(1)
  }
}

/**
 * Starts a program that is stopped when this process ends.
 * @param {string[]} words the program and its arguments
 * @param {import('node:child_process').SpawnOptions} [options]
 */
export function startProgram([program, ...words], options) {
  const child = spawn(program, words, options)
  children.add(child)
  child.on('close', () => children.delete(child))
  return child
}

/**
 * Runs a program to its end and returns its output.
 * @param {string[]} words
 * @param {{ settings?: Record<string, string>, aloud?: boolean }} [options] additional environment
 *   variables; whether to print the output immediately
 * @returns {Promise<{ ok: boolean, output: string }>}
 */
export function runProgram(words, { settings, aloud } = {}) {
  return new Promise(resolve => {
    const child = startProgram(words, { stdio: ['ignore', 'pipe', 'pipe'], env: { ...process.env, ...settings } })
    let output = ''
    const keep = text => {
      output += text
      if (aloud) process.stdout.write(text)
    }
    child.stdout.setEncoding('utf8').on('data', keep)
    child.stderr.setEncoding('utf8').on('data', keep)
    child.on('error', error => resolve({ ok: false, output: error.message }))
    child.on('close', (code, signal) => {
      if (signal === 'SIGKILL' || output.includes('heap out of memory')) keep(`\n${memoryAdvice}\n`)
      resolve({ ok: code === 0, output })
    })
  })
}

export const nodeProgram = (name, ...words) => [process.execPath, `node_modules/${name}`, ...words]
