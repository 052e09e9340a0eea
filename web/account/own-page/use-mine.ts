import { computed } from 'vue'
import { confirm } from '@/runtime/confirm'
import { updateAuthAccount } from '@/core/calls/account'
import { loadOwnRecord, updateStaffUser } from '@/core/calls/staff'
import { onChange } from '@/core/changes'
import { failureText } from '@/core/format/failure-text'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { isCancelled } from '@/core/request/failure'
import { message, metadata, session } from '@/core/services'
import { choosePicture, type ChosenPicture } from '@/kit/image-uploader/choose-picture'
import { uploadPicture } from '@/kit/image-uploader/upload-picture'
import { whileSaving } from '@/kit/requests/while-loading'
import { onPageHide, usePageOpen } from '@/runtime/page'
import { wait } from '@/runtime/wait'

/** Milliseconds for which signing out waits for the server. */
const maxWait = 3000

export function useMine() {
  const user = computed(() => metadata.getMuser())
  const isPageOpen = usePageOpen()

  function updateStoredUser(changes: Partial<SignedInUser>) {
    metadata.setUser({ ...user.value, ...changes })
  }

  async function updateFromStaff() {
    const { user: staff } = await metadata.get(['user'])
    const { id, managerRole } = await metadata.getUser()
    const newer = staff?.find(each => each.id === id)
    if (newer && id === user.value.id) updateStoredUser({ ...newer, managerRole })
  }
  updateFromStaff().catch(() => undefined)

  async function updateEditableFields() {
    const { id, avatar, introduction, label } = await loadOwnRecord()
    if (id === user.value.id) updateStoredUser({ avatar, introduction, label })
  }
  onChange('staff', () => updateEditableFields().catch(() => undefined))

  async function saveAvatar(picture: ChosenPicture) {
    const { id = 0, shopId } = user.value
    const avatar = await uploadPicture(picture, { module: 'user', shopId })
    contentOf(await updateStaffUser({ id, avatar }))
    updateStoredUser({ avatar })
  }

  async function changeAvatar() {
    if (!(await confirm({ title: '修改头像', content: '确认要修改头像吗？', confirmText: '确认' }))) return
    try {
      const picture = await choosePicture()
      if (!picture) return
      await whileSaving(saveAvatar(picture), '上传中...')
      if (isPageOpen()) message.showToast({ title: '修改成功！', icon: 'success' })
    } catch (reason) {
      if (!isCancelled(reason)) message.showToast({ title: failureText(reason, '图片上传失败'), icon: 'error' })
    }
  }

  const logout = () => session.endSession('')

  async function confirmLogout() {
    if (!(await confirm({ title: '登出提示', content: '确定要登出？' }))) return
    const reported = updateAuthAccount({ userId: user.value.id ?? 0, mpOpenid: '' }).catch(() => undefined)
    await whileSaving(Promise.race([reported, wait(maxWait)]))
    logout()
  }

  return { user, updateStoredUser, changeAvatar, confirmLogout, logout }
}

/** Returns a function that calls `open` after `wait` milliseconds, unless the user leaves the page or taps another row before. */
export function useDelay() {
  let timer: ReturnType<typeof setTimeout> | undefined
  onPageHide(() => clearTimeout(timer))
  return function later(wait: number, open: () => void) {
    clearTimeout(timer)
    timer = setTimeout(open, wait)
  }
}
