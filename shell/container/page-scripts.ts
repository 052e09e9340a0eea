import type { PageFunctions, ShellMessage } from '@/core/bridge/records'

/** A value as a script can hold it: two line ends that JSON allows would end a string in older web views. */
const literal = (value: unknown) =>
  (JSON.stringify(value) ?? '').replace(/\u2028/g, '\\u2028').replace(/\u2029/g, '\\u2029')

export type PageScripts = ReturnType<typeof createPageScripts>

/** All that the shell says to the page it shows. Scripts for a page that has not reported yet can wait here for it. */
export function createPageScripts(evalJs: (script: string) => void) {
  const delayedEvalJs: string[] = []
  let inited = false

  /** A page without the function ignores the script. */
  const scriptOf = (name: keyof PageFunctions, argument?: unknown) => `${name}&&${name}(${literal(argument)})`

  return {
    sendMsgToMApp(message: ShellMessage) {
      evalJs(`getHostMsg(${literal(message)})`)
    },
    /** Runs at once, whatever page is shown. */
    call<Name extends keyof PageFunctions>(name: Name, ...argument: Parameters<PageFunctions[Name]>) {
      evalJs(scriptOf(name, argument[0]))
    },
    /** Waits until the page is there to hear it. */
    callWhenReady<Name extends keyof PageFunctions>(name: Name, ...argument: Parameters<PageFunctions[Name]>) {
      const script = scriptOf(name, argument[0])
      if (inited) evalJs(script)
      else delayedEvalJs.push(script)
    },
    /** The page is there: what has waited runs, in its order, and nothing waits from now on. */
    release() {
      delayedEvalJs.splice(0).forEach(evalJs)
      inited = true
    },
  }
}
