import { startProgram, UserError } from './processes.mjs'

/**
 * A running merchant server.
 * @typedef {import('../../merchant/server').Merchant} Merchant
 * @typedef {Merchant['people'][number]} Person
 */

/**
 * Starts the merchant server and waits until it answers.
 * @param {Record<string, string>} settings its environment variables: PORT (0 takes a free one), WEB_ROOT, PACKAGES, TOKEN_LIFE, DEV, HUGE
 * @param {string} [advice] what to do when the port is taken
 * @returns {Promise<Merchant>}
 */
export function startMerchant(settings, advice = '') {
  return new Promise((resolve, reject) => {
    const words = [process.execPath, '--import', 'tsx', '--import', './tools/steps/end-with-parent.mjs', 'merchant/main.ts']
    const child = startProgram(words, { env: { ...process.env, ...settings }, stdio: ['ignore', 'pipe', 'pipe', 'ipc'] })
    let output = ''
    let errors = ''
    let ready = false
    child.stdout.setEncoding('utf8').on('data', text => {
      if (ready) return process.stdout.write(text)
      output += text
      const line = output.split('\n').find(line => line.startsWith('{"ready":true') && output.includes(line + '\n'))
      if (!line) return
      ready = true
      const close = () => new Promise(done => void child.once('close', done).kill())
      resolve({ ...JSON.parse(line), close })
    })
    child.stderr.setEncoding('utf8').on('data', text => {
      if (ready) process.stderr.write(text)
      else errors += text
    })
    child.on('close', code => {
      if (!ready)
        reject(new UserError(code === 3 ? `${errors.trim()} ${advice}`.trim() : `The merchant server did not start.\n${errors}${output}`))
    })
  })
}
