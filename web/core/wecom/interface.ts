/*
 * Types the part of WeCom's `window.wx` object that the app calls, and adds the script that
 * supplies it if the object isn't there yet. Once `loadInterface` has resolved, answers arrive
 * through callbacks: `success` and `fail` for some functions, a single callback for `invoke`.
 */
import { setting } from '../settings'

/** The answer of a WeCom function. `err_msg` contains ":ok" if the call was successful. */
export interface WecomAnswer {
  err_msg?: string
  errMsg?: string
  [field: string]: unknown
}

interface Outcome {
  success?: (answer: WecomAnswer) => void
  fail?: (answer: WecomAnswer) => void
}

interface Signature {
  timestamp: number | string
  nonceStr: string
  signature: string
  jsApiList: string[]
}

export interface WecomInterface {
  config(page: Signature & { beta: true; debug: boolean; appId: string }): void
  ready(callback: () => void): void
  error(callback: (answer: WecomAnswer) => void): void
  agentConfig(agent: Signature & Outcome & { corpid: string; agentid: string }): void
  checkJsApi(question: Outcome & { jsApiList: readonly string[] }): void
  invoke(name: string, args: object, callback: (answer: WecomAnswer) => void): void
  [name: string]: unknown
}

declare global {
  interface Window {
    wx?: WecomInterface
  }
}

export async function loadInterface(): Promise<WecomInterface> {
  if (!window.wx) {
    await new Promise((resolve, reject) => {
      const script = document.createElement('script')
      // If the script can't be loaded, the promise rejects with the browser's error event, not an
      // `Error`. Nothing is remembered, so a later call adds a new script element.
      Object.assign(script, { src: setting('wecomScriptUrl'), onload: resolve, onerror: reject })
      document.head.append(script)
    })
  }
  return window.wx!
}
