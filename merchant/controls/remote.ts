import type { Controls } from './controls'

type Remote<Functions> = {
  [Name in keyof Functions]: Functions[Name] extends (argument: infer Argument) => infer Result
    ? (argument: Argument) => Promise<Result>
    : never
}

/**
 * Returns the controls of a server in another process, for example `await controlsAt(url).failNext({ path: '/login' })`. A call rejects if
 * the control fails.
 */
export function controlsAt(url: string): Remote<Controls> {
  async function callControl(name: string, argument: unknown) {
    const headers = { 'content-type': 'application/json' }
    const response = await fetch(`${url}/_/${name}`, { method: 'POST', headers, body: JSON.stringify(argument) })
    const { code, message, content } = await response.json()
    if (code !== 'SUCCESS') throw new Error(message)
    return content
  }
  return new Proxy({} as Remote<Controls>, { get: (_, name) => (argument: unknown) => callControl(String(name), argument) })
}
