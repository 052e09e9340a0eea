import { createHash } from 'node:crypto'
import type {
  checkCaptcha,
  getAccountByMobile,
  getCaptcha,
  resetAccountPassword,
  sendAccountSmsCode,
  updateAuthAccount,
} from '@/core/calls/account'
import type { bindAttendanceDevice } from '@/core/calls/attendance'
import { accountChange, captchaSolution, loginBody, passwordReset, type LoginBody } from '@/core/records/sign-in'
import { readToken, type Routes } from '../api'
import { applyFor, approvalsOf } from '../approvals/approvals'
import { changePushToken, linkPhone, unlinkPhone } from '../attendance/device-links'
import { clientOf } from '../http'
import { ok, Refusal } from '../replies'
import { currentPosts, listPosts, type Account } from './accounts'
import { anyBrowser } from './sessions'
import { sendCode } from './sms-codes'

/**
 * Returns the employment with which the user signs in, or `undefined` if none matches or the user still has to choose one of several
 * employments or roles.
 */
function choosePost(account: Account, { merchantId, userId }: Partial<LoginBody>) {
  const isChosen = (id: number, wanted: unknown) => !wanted || id === Number(wanted)
  const matching = currentPosts(account).filter(({ salon, staff }) => isChosen(salon.id, merchantId) && isChosen(staff.id, userId))
  const isUnique = matching.length === 1 && (userId || matching[0]!.staff.levels.length <= 1)
  return isUnique ? matching[0] : undefined
}

type AccountChange = Parameters<typeof updateAuthAccount>[0] & Partial<Parameters<typeof bindAttendanceDevice>[0]>

export const accountRoutes: Routes = ({ forAnyone, forStaff }, backend) => {
  const { accounts, captchas, codes, sessions } = backend

  /**
   * Signs the user in on another device, whose code the user has scanned. For advisers and beauticians, only sends an application that the
   * shop's owner has to approve. Scanning the same code again sends no second application, unless the first one was refused.
   */
  function signInDevice({ uuid: sent, userId, refreshToken }: Partial<LoginBody>, accessToken?: string) {
    const { account, salon, staff } = refreshToken ? sessions.byRefreshToken(refreshToken) : sessions.byAccessToken(accessToken)
    const uuid = String(sent)
    if (staff.id !== Number(userId)) throw new Refusal('AUTHORITY_FAIL', '只能登录自己的账号')
    if (!codes.isKnown(uuid)) throw new Refusal('NOT_FOUND', '二维码已失效，请刷新后重新扫码')
    if (staff.levels.length) {
      const [applied] = approvalsOf(salon).where(each => each.uuid === uuid && each.userId === staff.id && each.status !== 'AUDIT_REFUSE')
      if (!applied) applyFor(backend, salon, staff, { code: 'QT101', uuid, content: { text: `${staff.name}申请登录门店电脑` } })
      return ok(null, { message: '申请已提交，请等待审批' })
    }
    codes.signIn(uuid, account)
    return ok(null, { message: '成功' })
  }

  forAnyone<LoginBody>('POST /login', loginBody, async ({ body, request }) => {
    if (body.uuid) return signInDevice(body, readToken(request)) as never
    const earlier = body.refreshToken ? sessions.byRefreshToken(body.refreshToken) : undefined
    const account = earlier?.account ?? accounts.findEmployed(body.mobile)
    if (!earlier) await accounts.checkPassword(account, body.password)

    const post = earlier && !body.userId ? earlier : choosePost(account, body)
    if (!post) {
      throw new Refusal('ACCOUNT_NEED_CHOOSE_MERCHANT', '请选择要登录的商户或角色', { content: listPosts(account) })
    }
    // A refresh doesn't start a new session, so that signing out ends all tokens of the session.
    const session = earlier ?? { account, ...post, device: body.sn || anyBrowser, clients: new Set<string>() }
    if (earlier && body.sn) changePushToken(session, body.sn)
    session.clients.add(clientOf(request))
    return ok(sessions.open(session, post))
  })

  forAnyone<typeof sendAccountSmsCode>('GET /account/sms_code', ({ query }) => {
    captchas.spend(query.captchaVerification)
    sendCode(accounts.findEmployed(query.codeKey))
    return ok()
  })

  forAnyone<typeof getCaptcha>('POST /auth/captcha/get', () => ok(captchas.give()))

  forAnyone<typeof checkCaptcha>('POST /auth/captcha/check', captchaSolution, ({ body }) =>
    ok({ captchaVerification: captchas.check(body.token, body.place) }),
  )

  forAnyone<typeof getAccountByMobile>('GET /account/:mobile', ({ params }) => {
    const account = accounts.findEmployed(params.mobile)
    const content = listPosts(account)
    if (!account.password) throw new Refusal('ACCOUNT_PASSWORD_EMPTY', '该账号还没有设置密码', { content })
    return ok(content)
  })

  forAnyone<typeof resetAccountPassword>('PATCH /account/:mobile', passwordReset, async ({ params, body }) => {
    const account = accounts.findEmployed(params.mobile)
    const { password = '', passwordConfirm, smsCode } = body
    if (password !== passwordConfirm) throw new Refusal('INVALID_PARAMS', '两次输入密码不相同')
    const merchants = listPosts(account)
    if (merchants.length > 1 && !merchants.some(({ merchantId }) => merchantId === Number(body.merchantId))) {
      throw new Refusal('ACCOUNT_NEED_CHOOSE_MERCHANT', '请选择要重置密码的商户', { content: merchants })
    }
    await accounts.resetPassword(account, smsCode, String(password))
    sessions.end(session => session.account === account, 'PASSWORD_RESET')
    return ok()
  })

  forStaff('GET /auth/{merchantId}/account/:id', ({ id, session }) => {
    if (id !== session.account.id) throw new Refusal('AUTHORITY_FAIL', '只能查看自己的账号')
    return ok(listPosts(session.account))
  })

  forStaff<AccountChange>('PATCH /auth/{merchantId}/account/:id', accountChange, call => {
    const { id, body, session } = call
    if (body.appCheckSn !== undefined) return body.appCheckSn ? linkPhone(call, id) : unlinkPhone(call, id)
    if (body.mpOpenid === '') sessions.end(each => each === session, 'SIGNED_OUT')
    return ok()
  })

  for (const name of ['mp_session', 'mp_session_ai']) {
    forAnyone(`GET /auth/user/${name}`, ({ query }) => {
      const identity = createHash('sha256')
        .update(query.jsCode ?? '')
        .digest('hex')
      return ok({ openid: `open-${identity.slice(0, 24)}`, unionid: `union-${identity.slice(24, 48)}` })
    })
  }
}
