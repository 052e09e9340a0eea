import { computed, shallowRef, type Ref } from 'vue'
import { enterApp } from '@/core/app/enter-app'
import { connectSocket } from '@/core/app/connect-socket'
import { updateStaffUser } from '@/core/calls/staff'
import type { LoginContent, UserPickerEntry } from '@/core/records/sign-in'
import type { SignedInUser } from '@/core/records/staff'
import { db, message, router, session, theme, wecom } from '@/core/services'
import { getStoredRoles } from '@/core/session/stored-roles'
import { showFailure } from '@/kit/requests/show-failure'
import { whileSaving } from '@/kit/requests/while-loading'
import { showModal } from '@/runtime/dialogs'
import { roleNotFound } from './use-current-user'

/** Lists the user's roles in other positions and shops (`others`), and switches to them. `updateRoles` reads the stored roles again. */
export function useRoles(user: Ref<SignedInUser>) {
  const entries = shallowRef(getStoredRoles(db))
  const updateRoles = () => (entries.value = getStoredRoles(db))
  let isSwitching = false

  /** Whether the user is working in this role. An entry without a position stands for all positions of the employee. */
  const isCurrent = ({ userId, positionNo }: UserPickerEntry) =>
    userId === user.value.id && (!positionNo || positionNo === user.value.managerRole)
  const others = computed(() => entries.value.filter(entry => !isCurrent(entry)))

  async function switchRole(entry: UserPickerEntry) {
    if (isSwitching) return
    isSwitching = true
    try {
      if (entry.userId === user.value.id) await changePosition(entry)
      else if (wecom.isQYWX) await signInThroughWecom(entry)
      else await whileSaving(signInAs(entry))
    } finally {
      isSwitching = false
    }
  }

  async function changePosition(entry: UserPickerEntry) {
    session.switchPosition(entry)
    await router.replaceAll({ name: 'dashboard' })
  }

  async function signInThroughWecom({ userId, positionNo }: UserPickerEntry) {
    const result = await showFailure(whileSaving(wecom.loginWithWeComUserId(session.wecomUserId(), { userId, positionNo })))
    if (!result) return
    if (result.code !== 'SUCCESS') return message.error(result.isRefused ? roleNotFound : result.message)
    await connectSocket()
    await router.replaceAll({ name: 'dashboard' })
  }

  async function signInAs(entry: UserPickerEntry) {
    const before = user.value
    try {
      const { reply, mobile } = await session.switchUser(entry)
      if (reply.code !== 'SUCCESS') return void showRefusal(reply.code === 'AUTHORITY_NO_LOGIN' && reply.message)
      // Unlinks the mini program from the previous role. Home opens without waiting for the result, because the role has been switched even
      // if this fails.
      void updateStaffUser({ id: before.id!, mpOpenid: '' }).catch(() => undefined)
      await enterApp(mobile, (reply.content as LoginContent).id, entry)
    } catch (failure) {
      message.error((failure as { message?: string }).message || '操作请求失败')
    }
  }

  const showRefusal = (reason: string | false | undefined) =>
    showModal({
      content: reason || roleNotFound,
      showCancel: false,
      closesOnBack: true,
      confirmText: '我知道了',
      confirmColor: theme.mainColor,
    })

  return { others, hasOthers: computed(() => entries.value.length > 1), switchRole, updateRoles }
}
