import { confirm } from '@/runtime/confirm'
import { checkCustomerMobile } from '@/core/calls/customers'
import { isValidPhone } from '@/core/format/phone-number'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileSaving } from '@/kit/requests/while-loading'
import { isAlphanumeric } from '@/kit/validate'
import { longestArchiveNo } from './limits'

/*
 * Checks for texts that an employee has typed. They show what is wrong, and return whether the text can be saved. A listener of
 * `edit-text` uses them like this:
 *
 *     @save="async text => (await checkMobile(text, { before, shopId })) && save({ mobile: text })"
 */

function showProblem(problem: string | false) {
  if (problem) message.error(problem)
  return !problem
}

export const checkArchiveNo = (text: string) => showProblem(!isAlphanumeric(text) && `请输入1-${longestArchiveNo}位字母或数字的档案号`)

/** Questions to the user if another customer has the mobile number, by the code of the server's response. */
export const mobileQuestions: Record<string, string> = {
  ADD_SHOP_CUSTOMER: '该手机号已经被其他门店使用，确认用该手机号在本店建档吗？',
  ADD_MERCHANT_CUSTOMER: '该手机号为总部会员，是否转移到本店？',
}

/**
 * Resolves with whether a customer's mobile number can be changed to `mobile`, and shows an error if not. If a customer of another shop or
 * of head office has this number, asks the user, unless `signal` is aborted. If the server refuses the check for another reason, resolves with
 * `true`.
 */
export async function checkMobile(
  mobile: string,
  { before, shopId, signal }: { before?: string | null; shopId?: Id; signal?: AbortSignal },
) {
  if (mobile === (before ?? '')) return showProblem('新的手机号与旧的手机号一致！')
  if (!isValidPhone(mobile, { code: 'isLimitMobile' })) return showProblem('请输入正确的手机号码！')
  const reply = await showFailure(whileSaving(checkCustomerMobile({ mobile, shopId })))
  if (!reply || signal?.aborted) return false
  if (reply.code === 'ADD_CUSTOMER_MOBILE_EXISTS') return showProblem(reply.message || '该手机号码已经被使用')
  const content = mobileQuestions[reply.code]
  return !content || confirm({ title: '提示', content, confirmText: '确定', cancelText: '取消' })
}
