import { onScopeDispose, ref, watch, type Ref } from 'vue'
import type { AccountMerchant } from '@/core/records/sign-in'
import type { Id, Reply } from '@/core/wire'
import { message } from '@/core/services'
import { useSave } from '@/kit/requests/use-save'
import { confirmationSeconds, emptyFields, findMistake, isLoginNumber, isStrongEnough, resetPassword, tooSimple } from '../password/reset'
import { useSmsCode } from '../password/use-sms-code'
import { isReachable } from './use-mobile-probe'
import { usePicker } from './use-picker'

/** Part of the sign-in page that is shown. "done" is the message that the password was changed. */
export type Screen = 'sign-in' | 'reset' | 'done'

/**
 * Lets the user set a new password with a code from a text message. Then calls `done` with the mobile number, and shows the sign-in form a
 * few seconds later.
 */
export function useForgottenPassword(winFlag: Ref<Screen>, done: (mobile: string) => void) {
  const fields = ref(emptyFields())
  const smsCode = useSmsCode(() => fields.value.mobile, isReachable)
  const picker = usePicker()
  watch(winFlag, screen => {
    if (screen !== 'reset') fields.value = { ...emptyFields(), mobile: fields.value.mobile }
  })

  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  const toSignIn = () => void (winFlag.value = 'sign-in')

  /** Sends the new password. If the mobile number belongs to several merchants, lets the user choose one and sends the password again. */
  async function sendNewPassword(input: ReturnType<typeof emptyFields>, merchantId?: Id): Promise<Reply> {
    const reply = await resetPassword(input, merchantId)
    if (reply.code !== 'ACCOUNT_NEED_CHOOSE_MERCHANT' || merchantId) return reply
    const merchant = await picker.pick({
      title: '请选择商户',
      content: reply.message ?? '',
      items: (reply.content ?? []) as AccountMerchant[],
      describe: ({ merchantName }) => ({ text: merchantName }),
    })
    return merchant ? sendNewPassword(input, merchant.merchantId) : reply
  }

  const { save } = useSave(sendNewPassword, (_, { mobile }) => {
    done(mobile)
    fields.value = emptyFields()
    winFlag.value = 'done'
    timer = setTimeout(() => winFlag.value === 'done' && toSignIn(), confirmationSeconds * 1000)
  })

  function onForgetSubmit() {
    const { mobile, password } = fields.value
    const mistake = (!isLoginNumber(mobile) && '手机号码不正确') || findMistake(fields.value) || (!isStrongEnough(password) && tooSimple)
    return mistake ? message.error(mistake) : save({ ...fields.value })
  }

  return { fields, smsCode, picker, toSignIn, onForgetSubmit }
}
