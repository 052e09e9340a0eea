import { randomBytes } from 'node:crypto'
import type { LoginContent } from '@/core/records/sign-in'
import type { EpochMs } from '@/core/wire'
import { Refusal } from '../replies'
import { minute } from '../salon/time'
import type { Account, Post } from './accounts'
import { permissions } from './roles'

/** A used refresh token stays good for a moment: two tabs of one browser may present it at the same time. */
const refreshOverlap = minute

const endings = {
  SIGNED_OUT: ['INVALID_TOKEN', '登录已失效，请重新登录'],
  OTHER_DEVICE: ['ACCOUNT_LOGIN_DEVICE_UPDATE', '已有另外一台设备登录您的账号，请重新登录'],
  PASSWORD_RESET: ['ACCOUNT_PASSWORD_RESET', '您的密码已重置，请重新登录'],
} as const

/** What a browser gives in place of a phone's push token. */
export const anyBrowser = 'wecom'

/** A person signed in on a device. */
export interface Session extends Post {
  account: Account
  /** The phone's push token, or `anyBrowser`. */
  device: string
  ending?: keyof typeof endings
}

interface Ticket {
  session: Session
  until: EpochMs
}

export type Sessions = ReturnType<typeof createSessions>

/**
 * Who is signed in, by the tokens that were handed out. An access token lives for so many seconds, a refresh token a
 * hundred times as long.
 */
export function createSessions(tokenLife: number) {
  const access = new Map<string, Ticket>()
  const refresh = new Map<string, Ticket>()
  const sessions = new Set<Session>()

  function issue(tickets: Map<string, Ticket>, session: Session, life: number) {
    const token = randomBytes(24).toString('base64url')
    tickets.set(token, { session, until: Date.now() + life * 1000 })
    return token
  }

  /** The session a token stands for; the client refreshes on the codes for a missing and a stale one. */
  function present(tickets: Map<string, Ticket>, token: string | undefined, status: number): Ticket {
    if (!token) throw new Refusal('UNAUTHORIZED', '请先登录', { status })
    const ticket = tickets.get(token)
    if (ticket && !ticket.session.ending && ticket.until > Date.now()) return ticket
    const [code, message] = endings[ticket?.session.ending ?? 'SIGNED_OUT']
    throw new Refusal(code, message, { status })
  }

  function end(of: (session: Session) => boolean, ending: keyof typeof endings) {
    for (const session of [...sessions].filter(of)) {
      session.ending = ending
      sessions.delete(session)
    }
  }

  return {
    end,

    /** Signs someone in, or gives a signed-in person fresh tokens. An account is used on one phone at a time. */
    open(session: Session): LoginContent {
      if (session.device !== anyBrowser) {
        const isOtherPhone = (device: string) => device !== anyBrowser && device !== session.device
        end(other => other.account === session.account && isOtherPhone(other.device), 'OTHER_DEVICE')
      }
      sessions.add(session)
      const { account, salon, staff } = session
      return {
        jwt: {
          access_token: issue(access, session, tokenLife),
          refresh_token: issue(refresh, session, 100 * tokenLife),
          expires_in: tokenLife,
        },
        authority: permissions(staff),
        shopAssigned: staff.shopAssigned,
        merchantId: salon.id,
        id: account.id,
        userId: staff.id,
        userName: staff.name,
        userNo: staff.no,
        shopId: staff.shopId,
        levels: staff.levels,
      }
    },

    byAccessToken: (token?: string) => present(access, token, 401).session,

    byRefreshToken(token: string) {
      // Status 200: this is the answer to a sign-in, not to a call that could be repeated after one.
      const ticket = present(refresh, token, 200)
      ticket.until = Math.min(ticket.until, Date.now() + refreshOverlap)
      return ticket.session
    },

    /** Where an account is signed in. */
    devicesOf: (account: Account) =>
      [...new Set([...sessions].filter(session => session.account === account).map(session => session.device))],

    /** Makes an account's tokens stale at once, as if their time had run out. */
    expire(account: Account, tokens: 'access' | 'both') {
      for (const tickets of tokens === 'both' ? [access, refresh] : [access]) {
        for (const ticket of tickets.values()) if (ticket.session.account === account) ticket.until = 0
      }
    },
  }
}
