import { confirm } from '@/core/confirm'
import { checkCustomerMobile } from '@/core/calls/customers'
import { isValidPhone } from '@/core/format/phone-number'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { isAlphanumeric } from '@/kit/validate'

/*
 * Whether what staff have typed may be saved. What speaks against it is shown, so that a listener of `edit-text` only has
 * to answer false:
 *
 *     @save="async text => (await acceptMobile(text, { before, shopId })) && save({ mobile: text })"
 */

function accept(refusal: string | false) {
  if (refusal) message.error(refusal)
  return !refusal
}

/** Checks an archive number, which may be empty, and shows what is wrong. */
export const acceptArchiveNo = (text: string) => accept(!isAlphanumeric(text) && '请输入1-12位字母或数字的档案号')

/** Questions if a mobile number is already known, by the server's code. */
export const mobileQuestions: Record<string, string> = {
  ADD_SHOP_CUSTOMER: '该手机号已经被其他门店使用，确认用该手机号在本店建档吗？',
  ADD_MERCHANT_CUSTOMER: '该手机号为总部会员，是否转移到本店？',
}

/** Checks a mobile number with the server. If another shop has it, the user has to confirm. */
export async function acceptMobile(mobile: string, { before, shopId }: { before?: string | null; shopId?: Id }) {
  if (mobile === (before ?? '')) return accept('新的手机号与旧的手机号一致！')
  if (!isValidPhone(mobile, { code: 'isLimitMobile' })) return accept('请输入正确的手机号码！')
  const reply = await showFailure(whileLoading(checkCustomerMobile({ mobile, shopId })))
  if (!reply) return false
  if (reply.code === 'ADD_CUSTOMER_MOBILE_EXISTS') return accept(reply.message || '该手机号码已经被使用')
  const content = mobileQuestions[reply.code]
  return !content || confirm({ title: '提示', content, confirmText: '确定', cancelText: '取消' })
}
