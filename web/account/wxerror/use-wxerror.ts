import { nextTick, onScopeDispose, ref } from 'vue'
import { isRecord } from '@/core/json'
import { db, message } from '@/core/services'

/** The error that prevents the app from starting. A stored error takes precedence over the page's parameter, and is shown once. */
export function useWxerror(given?: string) {
  const msg = ref(given || '初始化错误')
  const setupError = db.getItem('setupError')
  if (isRecord(setupError)) {
    msg.value = String(setupError.errorReason ?? '')
    db.removeItem('setupError')
  }

  // The failed step may show its loading indicator late.
  const hide = () => message.hideLoading()
  hide()
  void nextTick(hide)
  const timer = setTimeout(hide, 3000)
  onScopeDispose(() => clearTimeout(timer))

  return { msg }
}
