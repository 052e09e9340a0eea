import { computed, shallowRef, type Ref } from 'vue'
import type { AccountMerchant, LastLoginInfo, UserPickerEntry } from '@/core/records/sign-in'
import { message, session } from '@/core/services'
import { rolesAtMerchant } from '@/core/session/role'
import { usePicker } from './use-picker'

export const noRole = '该账号没有可登录的角色'

/** Head office first, then shop by shop. */
const byShop = (one: UserPickerEntry, other: UserPickerEntry) => (one.shopId ?? 0) - (other.shopId ?? 0)

const isSameRole = (one: LastLoginInfo, other: LastLoginInfo) =>
  one.merchantId === other.merchantId && one.shopId === other.shopId && one.userId === other.userId

/** At which merchant and in which role somebody signs in. What she chose last is tried before she is asked. */
export function useRoleChoice(mobile: Ref<string>, last: LastLoginInfo) {
  /** The latest first; one for each mobile that was tried. */
  const choices = shallowRef([last])
  const selectUser = computed<LastLoginInfo>(() => choices.value.find(choice => choice.mobile === mobile.value) ?? {})
  const picker = usePicker()

  const pickMerchant = (items: AccountMerchant[]) =>
    picker.pick({
      title: '请选择商户',
      content: '请选择要登录的商户',
      items,
      describe: ({ merchantName }) => ({ text: merchantName }),
    })

  const pickRole = (items: UserPickerEntry[]) =>
    picker.pick({
      title: '请选择员工',
      content: '请选择要登录的角色',
      items,
      describe: ({ shopId, shopName = '', levelName, userName }) => ({
        group: shopId ? shopName : '总部',
        text: `${levelName || '管理员'} ${userName}`,
      }),
    })

  /** Asks as far as there is a choice, and answers whether there is something new to sign in with. */
  async function chooseRole(merchants: AccountMerchant[]) {
    const { merchantId: last, userId } = selectUser.value
    // She belongs to one of them already, unless it was her role there that the server didn't take.
    const named = userId ? undefined : merchants.find(each => each.merchantId === last)
    const merchant = named ?? (merchants.length > 1 ? await pickMerchant(merchants) : merchants[0])
    if (!merchant) return false
    const roles = rolesAtMerchant(merchant).sort(byShop)
    const role = roles.length > 1 ? await pickRole(roles) : roles[0]
    if (!role && roles.length) return false

    const { merchantId, merchantName } = merchant
    const choice = { ...role, mobile: mobile.value, merchantId, merchantName }
    const isRefused = roles.length < 2 && isSameRole(choice, selectUser.value)
    if (isRefused) {
      message.error(noRole)
      return false
    }
    choices.value = [choice, ...choices.value]
    return true
  }

  function forgetChoices() {
    choices.value = []
    session.lastChoice.forget()
  }

  return { selectUser, picker, chooseRole, forgetChoices }
}
