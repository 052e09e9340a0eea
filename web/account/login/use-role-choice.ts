import { computed, shallowRef, type Ref } from 'vue'
import type { AccountMerchant, LastLoginInfo, UserPickerEntry } from '@/core/records/sign-in'
import { message, session } from '@/core/services'
import { rolesAtMerchant } from '@/core/session/role'
import { usePicker } from './use-picker'

export const noRole = '该账号暂无可登录的角色，请联系管理员'

/** Compares roles for sorting: head office first, then by the shops' ids. */
const byShop = (one: UserPickerEntry, other: UserPickerEntry) => (one.shopId ?? 0) - (other.shopId ?? 0)

const isSameRole = (one: LastLoginInfo, other: LastLoginInfo) =>
  one.merchantId === other.merchantId && one.shopId === other.shopId && one.userId === other.userId

/**
 * Holds the merchant and role to sign in with (`selectUser`): those of the last sign-in (`last`), until the server rejects them and
 * `chooseRole` lets the user choose others.
 */
export function useRoleChoice(mobile: Ref<string>, last: LastLoginInfo) {
  /** The merchants and roles that the user has chosen, each for a mobile number. The latest is first. */
  const choices = shallowRef([last])
  const selectUser = computed<LastLoginInfo>(() => choices.value.find(choice => choice.mobile === mobile.value) ?? {})
  const picker = usePicker()

  const askForMerchant = (items: AccountMerchant[]) =>
    picker.pick({
      title: '请选择商户',
      content: '请选择要登录的商户',
      items,
      describe: ({ merchantName }) => ({ text: merchantName }),
    })

  const askForRole = (items: UserPickerEntry[]) =>
    picker.pick({
      title: '请选择员工',
      content: '请选择要登录的角色',
      items,
      describe: ({ shopId, shopName = '', levelName, userName }) => ({
        group: shopId ? shopName : '总部',
        text: `${levelName || '管理员'} ${userName}`,
      }),
    })

  /** Sets the merchant and role for the next attempt to sign in; if there are several, the user chooses. Returns whether a role was set. */
  async function chooseRole(merchants: AccountMerchant[]) {
    const { merchantId: last, userId } = selectUser.value
    // The merchant of the last sign-in needs no question, unless the server has just rejected the user's role there.
    const named = userId ? undefined : merchants.find(each => each.merchantId === last)
    const merchant = named ?? (merchants.length > 1 ? await askForMerchant(merchants) : merchants[0])
    if (!merchant) return false
    const roles = rolesAtMerchant(merchant).sort(byShop)
    const role = roles.length > 1 ? await askForRole(roles) : roles[0]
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
