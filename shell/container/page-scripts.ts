import type { PageFunctions, ShellMessage } from '@/core/bridge/records'

/** Converts a value to a JavaScript literal. Older web views don't allow U+2028 and U+2029 in strings, though JSON does. */
const toScriptLiteral = (value: unknown) => (JSON.stringify(value) ?? '').replace(/\u2028/g, '\\u2028').replace(/\u2029/g, '\\u2029')

export type PageScripts = ReturnType<typeof createPageScripts>

/** Calls functions of the shown page. Calls for a page that isn't ready yet can be queued. */
export function createPageScripts(evalJs: (script: string) => void) {
  const delayedEvalJs: string[] = []
  let inited = false

  const createScript = (name: keyof PageFunctions, argument?: unknown) => `${name}&&${name}(${toScriptLiteral(argument)})`

  return {
    sendMsgToMApp(message: ShellMessage) {
      evalJs(`getHostMsg(${toScriptLiteral(message)})`)
    },
    /** Calls a function of the page. Does nothing if the page hasn't defined the function yet; see `callWhenReady`. */
    call<Name extends keyof PageFunctions>(name: Name, ...argument: Parameters<PageFunctions[Name]>) {
      evalJs(createScript(name, argument[0]))
    },
    callWhenReady<Name extends keyof PageFunctions>(name: Name, ...argument: Parameters<PageFunctions[Name]>) {
      const script = createScript(name, argument[0])
      if (inited) evalJs(script)
      else delayedEvalJs.push(script)
    },
    runQueuedScripts() {
      delayedEvalJs.splice(0).forEach(evalJs)
      inited = true
    },
  }
}
