import type { FastifyInstance, FastifyRequest } from 'fastify'
import { Refusal } from '../replies'

export type Faults = ReturnType<typeof createFaults>

/** What a test has planned for a request: it is refused, or it is carried out and its response is delayed or lost. */
interface Fault {
  refusal?: Refusal
  ms?: number
  isLost?: boolean
}

/** Selects the next requests whose URL contains `path`, as many as `times` (one if it is missing). */
interface NextRequests {
  path: string
  times?: number
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Creates functions with which tests plan that requests fail or wait. `applyFaults` carries out these plans. */
export function createFaults() {
  let delay = 0
  let awayUntil = 0
  const waiting: { path: string; left: number; fault: Fault }[] = []
  const addFault = ({ path, times = 1 }: NextRequests, fault: Fault) => void waiting.push({ path, left: times, fault })

  return {
    /** Lets all API requests wait for `ms` milliseconds before they are carried out, until `ms` is set to 0. */
    slowDown({ ms }: { ms: number }) {
      delay = ms
    },

    failNext: ({ status = 500, ...next }: NextRequests & { status?: number }) =>
      addFault(next, { refusal: new Refusal('SERVICE_UNAVAILABLE', '操作请求失败', { status }) }),

    refuseNext: ({ message = '系统繁忙，请稍后再试', ...next }: NextRequests & { message?: string }) =>
      addFault(next, { refusal: new Refusal('REFUSED', message) }),

    /** Delays the responses to the next requests by `ms` milliseconds. The requests themselves are carried out immediately. */
    delayNext: ({ ms, ...next }: NextRequests & { ms: number }) => addFault(next, { ms }),

    /** Carries out the next requests, but never sends their responses. */
    loseNext: (next: NextRequests) => addFault(next, { isLost: true }),

    goAway({ ms }: { ms: number }) {
      awayUntil = Date.now() + ms
    },

    async nextFault(path: string): Promise<Fault | 'break off' | undefined> {
      if (delay) await wait(delay)
      if (Date.now() < awayUntil) return 'break off'
      const next = waiting.find(each => each.left > 0 && path.includes(each.path))
      if (next) next.left -= 1
      return next?.fault
    },
  }
}

export function applyFaults(app: FastifyInstance, faults: Faults) {
  const faultOf = new WeakMap<FastifyRequest, Fault>()

  app.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith('/api/')) return
    const fault = await faults.nextFault(request.url)
    if (fault === 'break off') {
      reply.hijack()
      request.raw.destroy()
    } else if (fault?.refusal) {
      throw fault.refusal
    } else if (fault) {
      faultOf.set(request, fault)
    }
  })

  app.addHook('onSend', async request => {
    const { ms, isLost } = faultOf.get(request) ?? {}
    if (ms) await wait(ms)
    if (isLost) request.raw.socket.destroy()
  })
}
