import type { Files, Network } from '../phone'
import type { Hardware } from './hardware'

const timeout = 60_000

/** Sends network requests through the browser. They fail while the network is turned off in the control panel. */
export function createNetwork(hardware: Hardware, files: Files): Network {
  /** Sends a request. Rejects with the error of a real phone if the network is off or the server doesn't respond. */
  async function fetchIfOnline(url: string, options: RequestInit = {}) {
    const { host } = new URL(url)
    const offline = { errMsg: `request:fail Unable to resolve host "${host.replace(/:\d+$/, '')}": No address associated with hostname` }
    if (!hardware.state.online) throw offline
    const controller = new AbortController()
    // The timeout isn't cleared after the response has begun, so that it also limits the time for reading the body.
    setTimeout(() => controller.abort(), timeout)
    try {
      return await fetch(url, { ...options, signal: controller.signal })
    } catch {
      throw { errMsg: `request:fail failed to connect to ${host}` }
    }
  }

  return {
    async request({ method, url, body }) {
      const answer = await fetchIfOnline(url, {
        method,
        ...(body !== undefined && { body: JSON.stringify(body), headers: { 'Content-Type': 'application/json' } }),
      })
      const text = await answer.text()
      try {
        return { status: answer.status, body: JSON.parse(text) }
      } catch {
        return { status: answer.status, body: text }
      }
    },

    async download({ url, target, progress }) {
      hardware.addLogEntry(`Downloads ${url}`)
      const answer = await fetchIfOnline(url)
      const total = Number(answer.headers.get('Content-Length')) || undefined
      const chunks: Uint8Array[] = []
      let received = 0
      const reader = answer.body!.getReader()
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        chunks.push(part.value)
        for (const end = received + part.value.length; received < end;) {
          if (!hardware.state.online) throw { errMsg: 'download:fail the network is gone' }
          received = Math.min(end, received + 16_384)
          progress?.(received, total)
          if (hardware.state.slow) await new Promise(resolve => setTimeout(resolve, 100))
        }
      }
      await files.write(target, new Uint8Array(await new Blob(chunks as BlobPart[]).arrayBuffer()))
      return { status: answer.status, path: files.toAbsolute(target) }
    },
  }
}
