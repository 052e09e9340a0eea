import { parseArgs } from 'node:util'
import { UserError } from './processes.mjs'

/**
 * Reads the arguments of the command line. `config` describes them for `parseArgs`, whose result this function returns. If an argument is
 * unknown or lacks its value, throws an error for the user that ends with `usage`, a sentence about the arguments that there are.
 * @template {import('node:util').ParseArgsConfig} Config
 * @param {Config} config
 * @param {string} usage
 */
export function readArguments(config, usage) {
  try {
    return parseArgs(config)
  } catch ({ message }) {
    // Only shows the first sentence of the message, because the others are advice for rare cases.
    throw new UserError(`${message.split(/\.\s/)[0]}. ${usage}`)
  }
}
