import { randomBytes } from 'node:crypto'
import type { LoginContent } from '@/core/records/sign-in'
import type { EpochMs } from '@/core/wire'
import { Refusal } from '../replies'
import type { Staff } from '../salon/records'
import type { Account, Employment } from './accounts'
import { listPermissions } from './roles'

/** How long an access token is valid, in seconds. The environment variable `TOKEN_LIFE` overrides it. */
export const usualTokenLife = 7200

const endings = {
  SIGNED_OUT: ['INVALID_TOKEN', '登录已失效，请重新登录'],
  OTHER_DEVICE: ['ACCOUNT_LOGIN_DEVICE_UPDATE', '已有另外一台设备登录您的账号，请重新登录'],
  PASSWORD_RESET: ['ACCOUNT_PASSWORD_RESET', '您的密码已重置，请重新登录'],
} as const

/** Device name of all browsers, which have no push token. */
export const anyBrowser = 'wecom'

/** Record of a user's sign-in on a device. `salon` and `staff` are those of the token that was used last. */
export interface Session extends Employment {
  account: Account
  /** Push token of the phone, or `anyBrowser` for a browser. */
  device: string
  isFromWecom?: boolean
  /** Ids (see `clientOf`) of the devices that have used the session. */
  clients: Set<string>
  /** The pair whose refresh token was used last. */
  renewedWith?: TokenPair
  ending?: keyof typeof endings
}

/** An access and a refresh token from the same response, with which the user works as this employee. */
interface TokenPair extends Employment {
  session: Session
  /**
   * The earlier pair with which this pair was requested. The earlier pair remains valid until the refresh token of this pair is used,
   * because the response can be lost, and two tabs can renew the session at the same time.
   */
  replaces?: TokenPair
}

interface Ticket {
  pair: TokenPair
  until: EpochMs
}

export type Sessions = ReturnType<typeof createSessions>

/**
 * Creates the store of signed-in users. Access tokens are valid for `tokenLife` seconds, refresh tokens a hundred times as long.
 */
export function createSessions(tokenLife: number) {
  const access = new Map<string, Ticket>()
  const refresh = new Map<string, Ticket>()
  const sessions = new Set<Session>()

  /** `life` is in seconds. */
  function issueToken(tickets: Map<string, Ticket>, pair: TokenPair, life: number) {
    const token = randomBytes(24).toString('base64url')
    tickets.set(token, { pair, until: Date.now() + life * 1000 })
    return token
  }

  /**
   * Whether the pair has become invalid, because the session was renewed with another pair. Renewing it with the pair that this one
   * replaces doesn't count.
   */
  const isReplaced = (pair: TokenPair) => ![pair, pair.replaces].includes(pair.session.renewedWith)
  const isValid = ({ pair, until }: Ticket) =>
    !pair.session.ending && !isReplaced(pair) && pair.staff.status === 'NORMAL' && until > Date.now()

  /**
   * Returns the session of a valid token, and switches the session to the token's employee. Otherwise refuses the request, with a code that
   * tells the app whether to renew its tokens.
   */
  function findSession(tickets: Map<string, Ticket>, token: string | undefined, status: number): Session {
    if (!token) throw new Refusal('UNAUTHORIZED', '请先登录', { status })
    const ticket = tickets.get(token)
    if (ticket && isValid(ticket)) {
      const { session, salon, staff } = ticket.pair
      return Object.assign(session, { salon, staff })
    }
    const [code, message] = endings[ticket?.pair.session.ending ?? 'SIGNED_OUT']
    throw new Refusal(code, message, { status })
  }

  function endSessions(matches: (session: Session) => boolean, ending: keyof typeof endings) {
    for (const session of [...sessions].filter(matches)) {
      session.ending = ending
      sessions.delete(session)
    }
  }

  return {
    end: endSessions,

    /**
     * Signs a user in, or issues new tokens for an existing session, also for another employee of the same account. Returns the response to
     * the sign-in. If the session belongs to a phone, ends the account's sessions on other phones.
     */
    open(session: Session, { salon, staff }: Employment = session): LoginContent {
      if (session.device !== anyBrowser) {
        const isOtherPhone = (device: string) => device !== anyBrowser && device !== session.device
        endSessions(other => other.account === session.account && isOtherPhone(other.device), 'OTHER_DEVICE')
      }
      sessions.add(session)
      const pair = { session, salon, staff, replaces: session.renewedWith }
      return {
        jwt: {
          access_token: issueToken(access, pair, tokenLife),
          refresh_token: issueToken(refresh, pair, 100 * tokenLife),
          expires_in: tokenLife,
        },
        authority: listPermissions(staff),
        shopAssigned: staff.shopAssigned,
        merchantId: salon.id,
        id: session.account.id,
        userId: staff.id,
        userName: staff.name,
        userNo: staff.no,
        shopId: staff.shopId,
        levels: staff.levels,
      }
    },

    byAccessToken: (token?: string) => findSession(access, token, 401),

    /**
     * Returns the session of a refresh token, and ends the tokens that this token replaces. If the token was itself replaced, it may have
     * been copied, so the session ends.
     */
    byRefreshToken(token: string) {
      const pair = refresh.get(token)?.pair
      if (pair && isReplaced(pair)) endSessions(session => session === pair.session, 'SIGNED_OUT')
      // The status is 200, because this responds to a sign-in. With 401, the app would renew its tokens and send the sign-in again.
      return Object.assign(findSession(refresh, token, 200), { renewedWith: pair })
    },

    isSignedIn: (staff: Staff, client: string) =>
      [...access.values(), ...refresh.values()].some(
        ticket => isValid(ticket) && ticket.pair.staff === staff && ticket.pair.session.clients.has(client),
      ),

    pushTokensOf: (account: Account) => {
      const devices = [...sessions].filter(each => each.account === account && each.staff.status === 'NORMAL').map(({ device }) => device)
      return new Set(devices.filter(device => device !== anyBrowser))
    },

    /**
     * Makes an account's access tokens expire immediately, or also its refresh tokens. The sessions don't end, so that the app can renew an
     * expired access token.
     */
    expire(account: Account, tokens: 'access' | 'both') {
      for (const tickets of tokens === 'both' ? [access, refresh] : [access]) {
        for (const ticket of tickets.values()) if (ticket.pair.session.account === account) ticket.until = 0
      }
    },
  }
}
