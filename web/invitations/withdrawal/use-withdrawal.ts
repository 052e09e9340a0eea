import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { getEarnings, sendWithdrawalCode, withdrawEarnings } from '../calls/promotion'
import { loadOwnRecord } from '@/core/calls/staff'
import { fenToYuan } from '@/core/format/money'
import { failureText } from '@/core/format/failure-text'
import type { EarningsSummary } from '../records/promotion'
import { contentOf } from '@/core/request/content-of'
import { sendIrrevocable } from '@/core/request/send-irrevocable'
import { message, metadata } from '@/core/services'
import type { Fen, Reply } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { whileSaving } from '@/kit/requests/while-loading'
import { isFourDigitCode } from '@/kit/validate'
import { onAppShow } from '@/runtime/app-events'

/** The smallest amount that can be withdrawn. The server has the same limit (`merchant/invitations/payouts.ts`). */
const minAmount: Fen = 100
const maxAmount: Fen = 50_000
/** Milliseconds after a response during which no other payout can be started. */
const lockTime = 1000

/**
 * Pays earnings to the user's WeChat account, after a captcha and a code that is sent by text message. The balance in `known` is shown
 * until the current one has loaded.
 */
export function useWithdrawal(known?: EarningsSummary) {
  const userId = metadata.getMuser().id ?? 0
  const { answer: user, failure: userFailure, load: loadUser } = useLatest(loadOwnRecord, { of: 'staff' })
  const {
    answer: earnings,
    failure: earningsFailure,
    load: loadEarnings,
  } = useLatest(() => getEarnings({ userId }).then(contentOf), { of: 'profit' })
  function reload() {
    void loadUser()
    void loadEarnings()
  }
  reload()
  // Reloads the user's record when the app is shown again, because the user may have linked the account in WeChat.
  onScopeDispose(onAppShow(() => void loadUser()))

  const balance = computed(() => (earnings.value ?? known)?.balance)
  const failure = computed(() => (!user.value && userFailure.value) || (balance.value === undefined && earningsFailure.value) || '')
  const amount = ref<Fen>()
  const step = ref<'form' | 'captcha' | 'code' | 'done'>('form')
  const code = ref('')
  const paid = shallowRef<Fen>()
  const isBusy = ref(false)
  const canWithdraw = computed(() => !!user.value?.openId && !!balance.value && balance.value > 0 && !isBusy.value && !!amount.value)

  function limitAmount() {
    if (amount.value && balance.value) amount.value = Math.min(amount.value, balance.value, maxAmount)
  }

  function confirmAmount() {
    if (isBusy.value || !user.value?.openId) return
    const wanted = amount.value ?? 0
    if (!wanted) return message.error('请检查提现金额')
    if (wanted > (balance.value ?? 0)) return message.error('提现金额超过可提现额度')
    if (wanted < minAmount || wanted > maxAmount) return message.error(`提现金额最小${fenToYuan(minAmount)}，最大${fenToYuan(maxAmount)}`)
    step.value = 'captcha'
  }

  async function requestSmsCode(captchaVerification: string) {
    try {
      contentOf(await whileSaving(sendWithdrawalCode({ codeKey: user.value?.mobile ?? '', captchaVerification })))
      code.value = ''
      // Goes on only if the captcha is still open, because the user may have closed it during the request.
      if (step.value === 'captcha') step.value = 'code'
    } catch (reason) {
      message.error(failureText(reason, '网络超时'))
      // Returns to the form, because a captcha can only be used once.
      step.value = 'form'
    }
  }

  /**
   * Requests a payout. The reply's code is "SUCCESS" if the server confirms the payout, and "UNCONFIRMED" if the server only accepts the
   * request.
   */
  async function requestPayout(amount: Fen): Promise<Reply<Fen>> {
    const payout = { openId: user.value!.openId!, smsCode: code.value.trim(), amount }
    let isCodeUsed = false
    async function send(requestId: string): Promise<Reply<unknown>> {
      if (isCodeUsed) return { code: 'CODE_USED', message: '再次提现需要新的验证码', content: null }
      isCodeUsed = true
      return withdrawEarnings(payout, undefined, requestId)
    }
    const reply = await sendIrrevocable(['payout', amount], send, '再提现一次')
    if (reply.code === 'CODE_USED') step.value = 'captcha'
    const isPaid = reply.code === 'WITHDRAW_SUCCESS'
    return { ...reply, code: isPaid ? 'SUCCESS' : reply.code === 'SUCCESS' ? 'UNCONFIRMED' : reply.code, content: amount }
  }

  /**
   * Requests the payout with the entered code, and returns whether that succeeded. After a failed payout, the user has to enter the code
   * again.
   */
  async function withdraw() {
    if (isBusy.value) return false
    if (!isFourDigitCode(code.value.trim())) {
      message.error('请检查验证码')
      return false
    }
    isBusy.value = true
    try {
      paid.value = contentOf(await whileSaving(requestPayout(amount.value!)))
      step.value = 'done'
      return true
    } catch (reason) {
      message.error(failureText(reason, '提现结果未知，请稍后查看收益记录'))
      return false
    } finally {
      code.value = ''
      setTimeout(() => (isBusy.value = false), lockTime)
    }
  }

  watch(step, now => {
    if (now === 'form') code.value = ''
  })
  return {
    user,
    failure,
    reload,
    balance,
    maxAmount,
    amount,
    limitAmount,
    canWithdraw,
    confirmAmount,
    step,
    requestSmsCode,
    code,
    isBusy,
    withdraw,
    paid,
  }
}
