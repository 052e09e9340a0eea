import { checkCustomerMobile } from '@/core/calls/customers'
import { confirm } from '@/core/back/modal'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { whileLoading } from '../cures/while-loading'
import { isAlphanumeric, isValidPhone } from '../validate'

interface Rules {
  /** "no" an archive number, "mobile" a customer's mobile, a number the least length. */
  editLimit?: string | number
  mustHave?: boolean
  shopId?: Id | string
  /** The mobile before the change. */
  oldMobile: string
}

/** What staff are asked when the number is known elsewhere. */
const questions: Record<string, string> = {
  ADD_SHOP_CUSTOMER: '该手机号已经被其他门店使用，确认用该手机号在本店建档吗？',
  ADD_MERCHANT_CUSTOMER: '该手机号为总部会员，是否转移到本店？',
}

/** Why a text can't be taken, in words; the empty text when it can. */
export function refusalOf(text: string, { editLimit = '', mustHave, oldMobile }: Rules) {
  if (mustHave && !text) return '内容不可为空！'
  if (editLimit === 'no') return isAlphanumeric(text) ? '' : '请输入1-12位字母或数字的档案号'
  if (editLimit === 'mobile') {
    if (text === oldMobile) return '新的手机号与旧的手机号一致！'
    return isValidPhone(text, { code: 'isLimitMobile' }) ? '' : '请输入正确的手机号码！'
  }
  return text.length < Number(editLimit) ? `最少输入${editLimit}位！` : ''
}

/** Asks the server whose mobile it is: taken, refused, or taken after a question. */
async function checkMobile(mobile: string, shopId: Rules['shopId']) {
  const reply = await whileLoading(checkCustomerMobile({ mobile, shopId }))
  if (reply.code === 'ADD_CUSTOMER_MOBILE_EXISTS') {
    message.error(reply.message || '该手机号码已经被使用')
    return 'refused'
  }
  const content = questions[reply.code]
  if (!content) return 'taken'
  return (await confirm({ title: '提示', content, confirmText: '确定', cancelText: '取消' })) ? 'confirmed' : 'refused'
}

/** Whether a text may be saved. What speaks against it is shown; the person may have had to confirm it. */
export async function checkText(text: string, rules: Rules) {
  const refusal = refusalOf(text, rules)
  if (refusal) message.error(refusal)
  if (refusal) return 'refused'
  return rules.editLimit === 'mobile' ? checkMobile(text, rules.shopId).catch(() => 'refused' as const) : 'taken'
}
