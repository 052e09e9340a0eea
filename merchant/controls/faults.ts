import type { FastifyInstance } from 'fastify'
import { Refusal } from '../replies'

export type Faults = ReturnType<typeof createFaults>

/** Troubles that tests and demonstrations can put in the way of the app's calls. */
export function createFaults() {
  let delay = 0
  let awayUntil = 0
  const failures: { path: string; times: number; status: number }[] = []

  return {
    /** Every answer takes so much longer, until it's set to 0. */
    slowDown({ ms }: { ms: number }) {
      delay = ms
    },

    /** The next calls whose path contains this text fail with an HTTP status. */
    failNext({ path, times = 1, status = 500 }: { path: string; times?: number; status?: number }) {
      failures.push({ path, times, status })
    },

    /** Connections to the API break off for so long, as if the server had stopped. */
    goAway({ ms }: { ms: number }) {
      awayUntil = Date.now() + ms
    },

    /** What is to become of a call: it breaks off, fails with a status, or goes on. */
    async meet(path: string): Promise<'break off' | number | undefined> {
      if (delay) await new Promise(resolve => setTimeout(resolve, delay))
      if (Date.now() < awayUntil) return 'break off'
      const failure = failures.find(each => each.times > 0 && path.includes(each.path))
      if (failure) failure.times -= 1
      return failure?.status
    },
  }
}

/** Lets the API's calls meet these troubles first. */
export function addFaults(app: FastifyInstance, faults: Faults) {
  app.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith('/api/')) return
    const fate = await faults.meet(request.url)
    if (fate === 'break off') {
      reply.hijack()
      request.raw.destroy()
    } else if (fate) {
      throw new Refusal('SERVICE_UNAVAILABLE', '操作请求失败', { status: fate })
    }
  })
}
