import type { FastifyInstance, FastifyRequest } from 'fastify'
import { Refusal } from '../replies'

export type Faults = ReturnType<typeof createFaults>

/** What becomes of a call: it's refused before anything is done, or it's done and its answer is late or lost. */
interface Fate {
  refusal?: Refusal
  ms?: number
  isLost?: boolean
}

/** The next calls whose address contains this text. */
interface Next {
  path: string
  times?: number
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Troubles that tests and demonstrations can put in the way of the app's calls. */
export function createFaults() {
  let delay = 0
  let awayUntil = 0
  const waiting: { path: string; left: number; fate: Fate }[] = []
  const keep = ({ path, times = 1 }: Next, fate: Fate) => void waiting.push({ path, left: times, fate })

  return {
    /** Every answer takes so much longer, until it's set to 0. */
    slowDown({ ms }: { ms: number }) {
      delay = ms
    },

    /** They fail with an HTTP status. */
    failNext: ({ status = 500, ...next }: Next & { status?: number }) =>
      keep(next, { refusal: new Refusal('SERVICE_UNAVAILABLE', '操作请求失败', { status }) }),

    /** They are refused, with a sentence for the person. */
    refuseNext: ({ message = '系统繁忙，请稍后再试', ...next }: Next & { message?: string }) =>
      keep(next, { refusal: new Refusal('REFUSED', message) }),

    /** They are carried out at once, but their answers come so much later. */
    delayNext: ({ ms, ...next }: Next & { ms: number }) => keep(next, { ms }),

    /** They are carried out, but their answers never arrive. */
    loseNext: (next: Next) => keep(next, { isLost: true }),

    /** Connections to the API break off for so long, as if the server had stopped. */
    goAway({ ms }: { ms: number }) {
      awayUntil = Date.now() + ms
    },

    /** What is to become of a call; it begins when this is over. */
    async meet(path: string): Promise<Fate | 'break off' | undefined> {
      if (delay) await wait(delay)
      if (Date.now() < awayUntil) return 'break off'
      const next = waiting.find(each => each.left > 0 && path.includes(each.path))
      if (next) next.left -= 1
      return next?.fate
    },
  }
}

/** Lets the API's calls meet these troubles. */
export function addFaults(app: FastifyInstance, faults: Faults) {
  const fates = new WeakMap<FastifyRequest, Fate>()

  app.addHook('onRequest', async (request, reply) => {
    if (!request.url.startsWith('/api/')) return
    const fate = await faults.meet(request.url)
    if (fate === 'break off') {
      reply.hijack()
      request.raw.destroy()
    } else if (fate?.refusal) {
      throw fate.refusal
    } else if (fate) {
      fates.set(request, fate)
    }
  })

  app.addHook('onSend', async request => {
    const { ms, isLost } = fates.get(request) ?? {}
    if (ms) await wait(ms)
    if (isLost) request.raw.socket.destroy()
  })
}
