import type { FastifyInstance } from 'fastify'
import type { Fen, Id } from '@/core/wire'
import type { Backend } from '../backend'
import { ok } from '../replies'
import type { Listener, SocketEvent } from '../sockets'
import { createWechatControls } from '../wechat/controls'
import { bookTonight, sellArticle } from './happenings'
import { sampleBills } from './sample-bills'
import { sharedFormAddress } from './shared-form-address'
import { signedInPage } from './signed-in-page'

/** A push as the phone hands it to the app. */
export interface Push {
  title?: string
  text?: string
  extra?: Record<string, unknown>
  /** 1 opens the target at once, 0 asks first. */
  from?: 0 | 1
}

export type Controls = ReturnType<typeof createControls>

/** What tests and demonstrations can make the server do. */
export function createControls({ accounts, captchas, faults, salons, sessions, sockets }: Backend) {
  const { meet: _, ...troubles } = faults
  return {
    ...troubles,
    ...createWechatControls({ accounts, sockets }),

    /** Breaks off all connections and refuses new ones for so long, as if the server had stopped. */
    goAway({ ms }: { ms: number }) {
      faults.goAway({ ms })
      sockets.breakOff()
    },

    /** Makes a person's access tokens stale, or her refresh tokens too. */
    expireTokens({ mobile, tokens = 'access' }: { mobile: string; tokens?: 'access' | 'both' }) {
      sessions.expire(accounts.find(mobile), tokens)
    },

    /** Sends a live event to whom the filter fits; answers how many got it. */
    pushEvent: ({ to, event }: { to: Partial<Listener>; event: SocketEvent }) => sockets.pushEvent(to, event),

    /** Sends a push to the phones that a person is signed in on; answers how many got it. */
    sendPush({ mobile, push }: { mobile: string; push: Push }) {
      const devices = sessions.devicesOf(accounts.find(mobile))
      return devices.reduce((sent, device) => sent + sockets.push(device, push), 0)
    },

    /** Declares a model of a merchant's configuration changed, so that the app fetches it again. */
    changeMetadata({ merchantId, model }: { merchantId: Id; model: string }) {
      salons.get(merchantId)?.metadata.touch(model)
    },

    /** A customer books with a beautician for tonight, and the shop hears of it. */
    book({ mobile }: { mobile: string }) {
      const [post] = accounts.find(mobile).posts
      bookTonight(post)
      sockets.pushEvent({ merchantId: post.salon.id, shopId: post.staff.shopId }, {})
    },

    /** A beautician sells something for so much. */
    sell: ({ mobile, amount }: { mobile: string; amount: Fen }) => sellArticle(accounts.find(mobile).posts[0], amount),

    /** A colleague of a beautician leaves the salon, whose customers stay in her hands; answers her name. */
    dismissColleague({ mobile }: { mobile: string }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      const isColleague = ({ id, shopId, levels }: typeof staff) =>
        id !== staff.id && shopId === staff.shopId && levels.some(({ positionNo }) => positionNo === 'SECOND')
      const [colleague] = salon.staff.where(isColleague)
      colleague.status = 'DISABLED'
      salon.metadata.touch('user')
      return colleague.name
    },

    /** A bill of each kind, by the kind's name. */
    sampleBills: ({ merchantId }: { merchantId: Id }) => sampleBills(salons.get(merchantId)!),

    /** Where the piece of a captcha belongs, as a share of the slider's way. */
    solveCaptcha: ({ token }: { token: string }) => captchas.solve(token),

    /** The code in the last text message to a mobile. */
    readSms: ({ mobile }: { mobile: string }) => accounts.find(mobile).smsCode?.digits,
  }
}

/** Each control is a POST to `/_/` and its name. A link opens a form as a customer does, and for those who change the code another one the app signed in. */
export function addControls(app: FastifyInstance, backend: Backend, dev?: boolean) {
  const controls = Object.entries(createControls(backend)) as [string, (argument: unknown) => unknown][]
  for (const [name, control] of controls) app.post(`/_/${name}`, ({ body }) => ok(control(body) ?? null))
  app.get<{ Querystring: { form?: string; example?: string } }>('/_/profile', ({ query }, reply) =>
    reply.redirect(sharedFormAddress(backend, Number(query.form) || 1, query.example !== undefined)))
  if (!dev) return
  app.get<{ Params: { mobile: string } }>('/_/as/:mobile', ({ params }, reply) =>
    reply.type('text/html').send(signedInPage(backend.accounts.find(params.mobile), backend.sessions)))
}
