import { computed } from 'vue'
import { confirm } from '@/core/back/modal'
import { updateAuthAccount } from '@/core/calls/account'
import { updateStaffUser } from '@/core/calls/staff'
import { failureText } from '@/core/format/failure-text'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata, session } from '@/core/services'
import { choosePicture } from '@/kit/image-uploader/choose-picture'
import { uploadPicture } from '@/kit/image-uploader/upload-picture'
import { onPageHide } from '@/runtime/page'

/** How long a sign-out waits for the server. */
const patience = 3000

/** The signed-in person as colleagues see her: brought up to date, changed, and signed out. */
export function useMine() {
  const user = computed(() => metadata.getMuser())

  function change(changes: Partial<SignedInUser>) {
    metadata.setUser({ ...user.value, ...changes })
  }

  /** The merchant's list of staff is newer than what she signed in with. */
  async function init() {
    const { user: staff } = await metadata.get(['user'])
    const { id, managerRole } = await metadata.getUser()
    const newer = staff?.find(each => each.id === id)
    if (newer && id === user.value.id) change({ ...newer, managerRole })
  }
  // What is known of her shows all the same; the request itself has told what went wrong.
  init().catch(() => undefined)

  async function chooseAvatarH5() {
    if (!(await confirm({ title: '修改头像', content: '确认要修改头像吗？', confirmText: '确认' }))) return
    const { id = 0, shopId = 0 } = user.value
    try {
      const picture = await choosePicture()
      if (!picture) return
      message.showLoading({ title: '上传中...' })
      const avatar = await uploadPicture(picture, { module: 'user', shopId })
      contentOf(await updateStaffUser({ id, avatar }))
      change({ avatar })
      message.showToast({ title: '修改成功！', icon: 'success' })
    } catch (reason) {
      message.showToast({ title: failureText(reason, '图片上传失败'), icon: 'error' })
    }
  }

  const logout = () => session.endSession('')

  /** Tells the server, but leaves whether it hears that or not. */
  async function beforeLogout() {
    if (!(await confirm({ title: '登出提示', content: '确定要登出？' }))) return
    message.showLoading()
    const told = updateAuthAccount({ userId: user.value.id ?? 0, mpOpenid: '' }).catch(() => undefined)
    await Promise.race([told, new Promise(resolve => setTimeout(resolve, patience))])
    message.hideLoading()
    logout()
  }

  return { user, change, chooseAvatarH5, beforeLogout, logout }
}

/** Opens something a moment after a tap, so that the row is seen pressed; a tap that another page overtakes opens nothing. */
export function useDelay() {
  let timer: ReturnType<typeof setTimeout> | undefined
  onPageHide(() => clearTimeout(timer))
  return function later(wait: number, open: () => void) {
    clearTimeout(timer)
    timer = setTimeout(open, wait)
  }
}
