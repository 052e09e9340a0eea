import type { FastifyInstance } from 'fastify'
import type { ChangeEvent } from '@/core/changes'
import type { Advert } from '@/dashboard/records/advert'
import type { Fen, Id } from '@/core/wire'
import { writeApplication } from '../approvals/applications'
import { applyFor, type ApprovalCode } from '../approvals/approvals'
import { createAttendanceControls } from '../attendance/controls'
import type { Backend } from '../backend'
import { sellCoupon, type Offer } from '../group-coupons/platform'
import { showcaseCustomers } from '../demo/people'
import { createRandom } from '../demo/random'
import { clientOf } from '../http'
import { createInvitationControls } from '../invitations/controls'
import { found, ok, Refusal } from '../replies'
import { getMonth } from '../salon/periods'
import { firstOf } from '../salon/table'
import { findLogs } from '../service-logs/visits'
import { withdrawPermissions } from '../sign-in/roles'
import type { Listener, SocketEvent } from '../sockets'
import { createWechatControls } from '../wechat/controls'
import { createWecomToolControls } from '../wecom-tools/controls'
import { findSampleBills } from './sample-bills'
import { createSharedFormAddress } from './shared-form-address'
import { renderSignedInPage } from './signed-in-page'
import { bookTonight, reviewLastVisit, sellArticle, settleBooking } from './simulated-actions'

export interface Push {
  title?: string
  text?: string
  extra?: Record<string, unknown>
  /** 1 opens the notification's page immediately, 0 asks the user first. */
  from?: 0 | 1
}

export type Controls = ReturnType<typeof createControls>

/**
 * Creates the controls, with which tests and demonstrations make something happen:
 *
 *     await controlsAt(url).settleBooking({ customer: '13900000011' })
 */
export function createControls(backend: Backend) {
  const { accounts, captchas, faults, salons, sessions, sockets } = backend
  const { nextFault: _, ...faultControls } = faults

  function findCustomer(mobile: string) {
    for (const salon of salons.values()) {
      const [customer] = salon.customers.where(each => each.mobile === mobile)
      if (!customer) continue
      const announce = (...types: ChangeEvent[]) => {
        for (const type of types) sockets.announceChange({ merchantId: salon.id, shopId: customer.shopId, type })
      }
      return { salon, customer, announce }
    }
    throw new Refusal('NOT_FOUND', `There is no customer with the mobile ${mobile}.`)
  }

  return {
    ...faultControls,
    ...createWechatControls({ accounts, sockets }),
    ...createAttendanceControls({ accounts }),
    ...createInvitationControls(backend),
    ...createWecomToolControls({ accounts }),

    /** Breaks all connections and refuses new ones for `ms` milliseconds, as if the server had stopped. */
    goAway({ ms }: { ms: number }) {
      faults.goAway({ ms })
      sockets.breakOff()
    },

    /**
     * Makes a user's access tokens expire, so that the app has to renew them. With "both", the refresh tokens expire, too, so that the
     * user has to sign in again.
     */
    expireTokens({ mobile, tokens = 'access' }: { mobile: string; tokens?: 'access' | 'both' }) {
      sessions.expire(accounts.find(mobile), tokens)
    },

    /** Sends a live event to the connected employees who match `to`. Returns their number. */
    pushEvent: ({ to, event }: { to: Partial<Listener>; event: SocketEvent }) => sockets.pushEvent(to, event),

    sendPush({ mobile, push }: { mobile: string; push: Push }) {
      const tokens = [...sessions.pushTokensOf(accounts.find(mobile))]
      return tokens.reduce((sent, token) => sent + sockets.push(token, push), 0)
    },

    /** Marks a part of the merchant's configuration as changed, so that the app loads it again. */
    changeMetadata({ merchantId, model }: { merchantId: Id; model: string }) {
      salons.get(merchantId)?.metadata.touch(model)
    },

    /**
     * Withdraws permissions such as "MAPP030" from an employee, or restores all if the list is empty. The app uses the change after
     * the next sign-in.
     */
    withdrawPermissions({ mobile, codes }: { mobile: string; codes: string[] }) {
      for (const { staff } of accounts.find(mobile).posts) withdrawPermissions(staff, codes)
    },

    /** Adds a booking for tonight with this beautician, as if a customer had made it. Returns the customer's name and mobile number. */
    book({ mobile }: { mobile: string }) {
      const [employment] = accounts.find(mobile).posts
      const { shopId, id, customerId } = bookTonight(employment)
      sockets.announceChange({ merchantId: employment.salon.id, shopId, type: 'RESERVATION', id })
      const customer = employment.salon.customers.get(customerId!)!
      return { name: customer.name, mobile: customer.mobile }
    },

    /** Adds an employee's application for an operation, such as "LS101" for cancelling a bill. */
    applyFor({ mobile, code }: { mobile: string; code: Exclude<ApprovalCode, 'QT101'> }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      return applyFor(backend, salon, staff, found(writeApplication(code, salon, staff, createRandom(Date.now()), Date.now()))).id
    },

    /** Sells a customer a coupon on the group-buy platform. Returns the coupon's code. */
    sellCoupon({ customer: mobile, offer = 'several' }: { customer: string; offer?: Offer }) {
      const { salon, customer } = findCustomer(mobile)
      return sellCoupon(salon, offer, customer)
    },

    showAdverts({ adverts = [] }: { adverts?: Advert[] }) {
      backend.platform.adverts = adverts
    },

    announceVersion({ on = true }: { on?: boolean }) {
      backend.platform.announcesVersion = on
    },

    settleBooking({ customer: mobile }: { customer: string }) {
      const { salon, customer, announce } = findCustomer(mobile)
      const { bill } = settleBooking(salon, customer)
      announce('BILL', 'RESERVATION', 'CUSTOMER', 'ASSET', 'EVENT', 'ACTION', 'LOG')
      return bill.id
    },

    /** Adds a customer's review of the last visit, with one to five stars, and returns its id. Fails if all visits have a review. */
    writeReview({ customer: mobile, score = 5, text = '手法很舒服，下次还来' }: { customer: string; score?: number; text?: string }) {
      const { salon, customer, announce } = findCustomer(mobile)
      const { id } = reviewLastVisit(salon, customer, score, text)
      announce('REVIEW', 'EVENT', 'ACTION')
      return id
    },

    /** Adds a sale by an employee for `amount`. Returns the mobile number of the customer, who is always the same. */
    sell({ mobile, amount }: { mobile: string; amount: Fen }) {
      const [employment] = accounts.find(mobile).posts
      const customer = sellArticle(employment, amount)
      for (const type of ['BILL', 'CUSTOMER', 'EVENT', 'ACTION'] as const) {
        sockets.announceChange({ merchantId: employment.salon.id, shopId: employment.staff.shopId, type })
      }
      return customer.mobile
    },

    /** Deletes an employee's service logs of last month, so that they have to be written again. Those of showcase customers stay. */
    deleteLogs({ mobile }: { mobile: string }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      const covers = (userId: Id, customerId: Id) =>
        userId === staff.id && !showcaseCustomers.includes(salon.customers.get(customerId)!.mobile)
      for (const log of findLogs(salon, { ...getMonth(Date.now(), -1), covers })) log.status = 'DELETED'
    },

    /**
     * Disables the account of a colleague of this beautician, as if the colleague had left the salon. The colleague's customers stay
     * assigned. Returns the colleague's name.
     */
    dismissColleague({ mobile }: { mobile: string }) {
      const [{ salon, staff }] = accounts.find(mobile).posts
      const isColleague = ({ id, shopId, levels }: typeof staff) =>
        id !== staff.id && shopId === staff.shopId && levels.some(({ positionNo }) => positionNo === 'SECOND')
      const colleague = firstOf(salon.staff.where(isColleague))
      Object.assign(colleague, { status: 'DISABLED', disabledDate: Date.now() })
      salon.metadata.touch('user')
      return colleague.name
    },

    /** Returns the id of the newest bill of each kind, by the kind's Chinese name. */
    sampleBills: ({ merchantId }: { merchantId: Id }) => findSampleBills(salons.get(merchantId)!),

    /** Returns the solution of a captcha: where the slider has to stop, as a share of its length. */
    solveCaptcha: ({ token }: { token: string }) => captchas.solve(token),

    readSms: ({ mobile }: { mobile: string }) => accounts.find(mobile).smsCode?.digits,
  }
}

/**
 * Adds an endpoint for each control to the server, for example `POST /_/settleBooking`, and the link `/_/profile`, which opens a form as a
 * customer does. With `dev`, also adds the link `/_/as/MOBILE`, which opens the app signed in.
 */
export function addControls(app: FastifyInstance, backend: Backend, dev?: boolean) {
  const controls = Object.entries(createControls(backend)) as [string, (argument: unknown) => unknown][]
  for (const [name, control] of controls) app.post(`/_/${name}`, ({ body }) => ok(control(body) ?? null))
  app.get<{ Querystring: { form?: string; example?: string } }>('/_/profile', ({ query }, reply) =>
    reply.redirect(createSharedFormAddress(backend, Number(query.form) || 1, query.example !== undefined)),
  )
  if (!dev) return
  app.get<{ Params: { mobile: string } }>('/_/as/:mobile', (request, reply) =>
    reply.type('text/html').send(renderSignedInPage(backend.accounts.find(request.params.mobile), backend.sessions, clientOf(request))),
  )
}
